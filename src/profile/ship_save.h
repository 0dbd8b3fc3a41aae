// A ship as a save holds it: everything aboard, but not the fight it is in. What another ship does to it, hacking and
// mind control, ends with the save.
//
//     const Value saved = ShipSave::snapshot(*ship);
//     const ShipPtr again = ShipSave::restore(saved);
//     ... both ships join the battle ...
//     ShipSave::redeploy(*again);                        // its drones come out again
#pragma once

#include "core/value.h"

#include <memory>

class ShipState;

namespace ShipSave {
Value snapshot(ShipState& ship);
/// Somebody who is aboard another ship, written so that `apply` finds them a place on this one.
Value displaced(const Value& crew_entry);
/// None when the save names no ship that the game data has.
std::shared_ptr<ShipState> restore(const Value& saved);
/// Lays it on a ship just built from the same blueprint.
void apply(ShipState& ship, const Value& saved);
/// Once a restored ship is in its battle: the drones that had power get it again, and cost no part a second time.
void redeploy(ShipState& ship);
}
