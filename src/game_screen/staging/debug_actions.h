// What developers do to ships to see what happens: hits, hacks, fires, boarders. Nothing happens to a system that the
// ship lacks.
#pragma once

#include "ship/system_name.h"

#include <string_view>

class ShipState;

namespace DebugActions {
// Systems.
/// Bars of damage, or units of ion.
void hit(ShipState& ship, SystemName system, int amount, bool ion);
/// An event takes one bar, or gives it back.
void toggle_loss(ShipState& ship, SystemName system);
/// In steps, as a player would.
void set_power(ShipState& ship, SystemName system, int bars);
void force_sensors(ShipState& ship, int level);
void repair(ShipState& ship);

// Hacking: the attacker gets what it needs for it.
/// Against the attacker's opponent. `attached`: the drone sits on the hull already. Whether it was launched.
bool hack(ShipState& attacker, SystemName system, bool attached = false);
/// The victim's opponent begins with a pulse, or ends its hack of this system.
void toggle_hack(ShipState& victim, SystemName system);

// Trouble aboard.
void burn(ShipState& ship, SystemName system);
/// Foes of the ship's side; room -1 is any.
void board(ShipState& ship, int count, int room = -1);
}
