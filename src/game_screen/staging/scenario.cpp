#include "game_screen/staging/scenario.h"

#include "core/services.h"

#include <algorithm>

namespace {
constexpr std::string_view PLAYER_SHIPS[] = {"PLAYER_SHIP_HARD", "TEST_SHIP_ALL", "TEST_SHIP_ALL_CLONE",
                                             "TEST_SHIP_MAX"};
constexpr std::string_view ENEMY_SHIPS[] = {"REBEL_FAT",      "MANTIS_FIGHTER", "CIRCLE_SCOUT",
                                            "ZOLTAN_FIGHTER", "ROCK_FIGHT",     "JELLY_BUTTON",
                                            "CRYSTAL_SCOUT",  "AUTO_ASSAULT",   "ANAEROBIC_SCOUT"};

/// Finds a preset by its name, and copies its name and items. False if there is none.
bool choose(const std::vector<Preset>& presets, std::string_view name, std::string& chosen,
            std::vector<std::string>& items) {
    const auto preset =
        std::find_if(presets.begin(), presets.end(), [name](const Preset& one) { return one.name == name; });
    if (preset == presets.end()) return false;
    chosen = preset->name;
    items = preset->items;
    return true;
}
}

Scenario& scenario() { return service<Scenario>(); }

bool Scenario::choose_weapons(std::string_view preset) {
    return choose(weapon_presets(), preset, weapon_preset, player_weapon_names);
}

bool Scenario::choose_drones(std::string_view preset) {
    return choose(drone_presets(), preset, drone_preset, player_drone_names);
}

const std::vector<Preset>& weapon_presets() {
    static const std::vector<Preset> presets{
        {"Blueprint", {}},
        {"Lasers", {"LASER_BURST_3", "LASER_HEAVY_2", "LASER_BURST_2", "LASER_HEAVY_1"}},
        {"Ion + lasers", {"ION_2", "ION_STUN", "LASER_BURST_3", "LASER_HEAVY_1"}},
        {"Missiles", {"MISSILES_2_PLAYER", "MISSILES_BREACH", "MISSILES_3", "MISSILES_HULL"}},
        {"Beams", {"BEAM_1", "BEAM_2", "BEAM_FIRE", "BEAM_HULL"}},
        {"Bombs", {"BOMB_1", "BOMB_FIRE", "BOMB_ION", "BOMB_BREACH_1"}},
        {"Flak", {"SHOTGUN_PLAYER", "SHOTGUN_2", "LASER_BURST_2", "MISSILES_2_PLAYER"}},
        {"Chain + charge", {"LASER_CHAINGUN", "LASER_CHARGEGUN_PLAYER", "ION_CHARGEGUN", "LASER_HULL_1"}},
        {"Crystal", {"CRYSTAL_BURST_1", "CRYSTAL_HEAVY_1", "CRYSTAL_BURST_2", "CRYSTAL_HEAVY_2"}},
        {"Mixed", {"LASER_BURST_3", "ION_1", "MISSILES_2_PLAYER", "BEAM_1"}},
    };
    return presets;
}

const std::vector<Preset>& drone_presets() {
    static const std::vector<Preset> presets{
        {"Blueprint", {}},
        {"combat+defense", {"COMBAT_1", "DEFENSE_1"}},
        {"beam+anti", {"COMBAT_BEAM", "ANTI_DRONE"}},
        {"repair+AP", {"REPAIR", "BATTLE"}},
        {"boarding", {"BOARDER", "BOARDER_ION"}},
        {"hull+shield", {"SHIP_REPAIR", "DRONE_SHIELD_PLAYER"}},
        {"combat2+defense2", {"COMBAT_2", "DEFENSE_2"}},
        {"beam2+fire", {"COMBAT_BEAM_2", "COMBAT_FIRE"}},
    };
    return presets;
}

std::span<const std::string_view> sandbox_player_ships() { return PLAYER_SHIPS; }
std::span<const std::string_view> sandbox_enemy_ships() { return ENEMY_SHIPS; }
