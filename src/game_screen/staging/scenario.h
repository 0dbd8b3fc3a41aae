// Who fights whom in a battle outside every run, and with what. The choices last as long as the program, so that a
// restarted battle is the same again.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

struct Scenario {
    std::string enemy_ship_name = "REBEL_FAT";
    std::string weapon_preset = "Blueprint";
    std::vector<std::string> player_weapon_names; // empty: those of the blueprint
    std::string drone_preset = "Blueprint";
    std::vector<std::string> player_drone_names;
    std::vector<std::string> enemy_drone_names;
    bool harmless_enemy = false;
    int enemy_shield_layers = 3;
    int sensors_level = -1; // forced on the player's ship; -1 leaves it alone
    std::string board_race; // of test boarders; empty for that of the other ship's crew

    /// False, and nothing changes, when there is no such preset.
    bool choose_weapons(std::string_view preset);
    bool choose_drones(std::string_view preset);
};

/// Of the running program (see `core/services.h`).
Scenario& scenario();

/// Weapons or drones that go well together, by the names of their blueprints.
struct Preset {
    std::string_view name;
    std::vector<std::string> items; // empty: the ship keeps its own
};
const std::vector<Preset>& weapon_presets();
const std::vector<Preset>& drone_presets();

// Ships to choose from.
std::span<const std::string_view> sandbox_player_ships();
std::span<const std::string_view> sandbox_enemy_ships();
