// Where nothing threatens the ship, a working medbay heals everybody at once.
#pragma once

#include <string_view>
#include <vector>

class Combat;
class ShipState;

namespace InstaHeal {
/// What keeps this moment from being safe: "enemy", "hazard", "fire", "breach" or "intruders"; empty when it is.
/// `others` are the other ships of the fight, which count where no campaign is played.
std::string_view danger(const ShipState& ship, const std::vector<const ShipState*>& others);
/// The player's ship in a fight whose moment is safe; none otherwise.
ShipState* safe_ship(const Combat& fight);

/// How many were healed.
int heal_all(ShipState& ship);
void step(const Combat& fight);
}
