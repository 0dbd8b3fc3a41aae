// The command line's hand in a battle: it stages one moment, takes a picture of it and ends the program.
#pragma once

#include "game_screen/staging/switch_table.h"

class GameScreen;
class ShipState;

/// To be called when all pieces are there.
void apply_battle_switches(GameScreen& screen);

// All switches, by what they are about. Each prints a line that says what came of it where that is not plain to see.
using BattleSwitch = SwitchRow<GameScreen>;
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
