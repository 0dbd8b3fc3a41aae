// Who fights whom in a battle outside every run, and with what. The choices last as long as the program, so that a
// restarted battle is the same again.
#pragma once

#include <string>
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
};

/// Of the running program (see `core/services.h`).
Scenario& scenario();
