// While the ship is safe, a working medbay heals all crew at once.
#pragma once

#include <string_view>
#include <vector>

class Combat;
class ShipState;

namespace InstaHeal {
/// What threatens the ship: "enemy", "hazard", "fire", "breach" or "intruders"; empty if it is safe. `ships` are the
/// ships of the fight; they are checked only in a battle outside of a run.
std::string_view danger(const ShipState& ship, const std::vector<const ShipState*>& ships);
/// The player's ship in this fight if it is safe, else null.
ShipState* safe_ship(const Combat& fight);

/// Heals the player's crew aboard the ship. Returns how many were wounded.
int heal_all(ShipState& ship);
void step(const Combat& fight);
}
