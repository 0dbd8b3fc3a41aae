// One switch that acts on a battle, and the tables of all of them by what they are about. Each prints a line that says
// what came of it where that is not plain to see.
#pragma once

#include "game_screen/staging/switch_value.h"

#include <span>
#include <string_view>

class GameScreen;
class ShipState;

struct BattleSwitch {
    // Moments at which a switch acts when it does not name one itself, beside seconds after the start.
    static constexpr double AT_ONCE = -2;   // while the switches are read
    static constexpr double AFTER_ALL = -1; // when all of them are

    std::string_view name;
    void (*act)(GameScreen& screen, const SwitchValue& value);
    double moment = AT_ONCE;
};

std::span<const BattleSwitch> window_switches();
std::span<const BattleSwitch> ship_switches();
std::span<const BattleSwitch> system_switches();
std::span<const BattleSwitch> crew_switches();
std::span<const BattleSwitch> weapon_switches();
std::span<const BattleSwitch> pointer_switches();
std::span<const BattleSwitch> equipment_switches();
std::span<const BattleSwitch> run_action_switches();

/// "enemy", or the player for any other word.
ShipState& ship_named(const GameScreen& screen, std::string_view side);
/// A room by its number, or by the system in it; -1 for none.
int room_named(const ShipState& ship, std::string_view room);
/// Seconds in which views and HUD have settled.
inline constexpr double SETTLED = 0.5;
