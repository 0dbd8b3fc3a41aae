// The ships that a player can fly, by their number. Profiles and saves know them by it.
#pragma once

#include <array>
#include <cstddef>
#include <initializer_list>
#include <string>
#include <string_view>

inline constexpr std::array<std::string_view, 10> SHIP_BLUEPRINTS{
    "PLAYER_SHIP_HARD",  "PLAYER_SHIP_STEALTH", "PLAYER_SHIP_MANTIS", "PLAYER_SHIP_CIRCLE",  "PLAYER_SHIP_FED",
    "PLAYER_SHIP_JELLY", "PLAYER_SHIP_ROCK",    "PLAYER_SHIP_ENERGY", "PLAYER_SHIP_CRYSTAL", "PLAYER_SHIP_ANAEROBIC"};

/// In which players leaf through them.
inline constexpr std::array<int, 10> SHIP_ORDER{0, 3, 4, 7, 2, 5, 6, 1, 9, 8};

inline constexpr int CRYSTAL_SHIP = 8;
inline constexpr int ANAEROBIC_SHIP = 9;

/// How many layouts of the ship there are.
constexpr int ship_layouts(int ship) { return ship == CRYSTAL_SHIP || ship == ANAEROBIC_SHIP ? 2 : 3; }
/// The ship whose blueprint this is, in any of its layouts; -1 for all others.
constexpr int ship_number(std::string_view blueprint) {
    for (std::string_view layout : {"_2", "_3"})
        if (blueprint.ends_with(layout)) blueprint.remove_suffix(layout.size());
    for (int ship = 0; ship < int(SHIP_BLUEPRINTS.size()); ++ship)
        if (SHIP_BLUEPRINTS[size_t(ship)] == blueprint) return ship;
    return -1;
}
/// Layouts are A, B and C: 0 to 2.
std::string blueprint_of(int ship, int type);
/// The name that a new ship of this blueprint bears.
std::string ship_title(const std::string& blueprint);
/// Whether the game data has it; numbers that name nothing are answered too.
bool layout_exists(int ship, int type);
