// The medbay heals everybody in its room, and harms them while it is hacked.
#pragma once

class CrewMember;
class ShipState;

namespace MedbayRule {
inline constexpr double HP_PER_SPEED = 6.4;
inline constexpr double HACKED_SPEED = -2.0;

double healing_speed(int power, bool hacked);
/// Hurt, or about to be: by bad air, fire or a fight.
bool can_heal(const ShipState& ship, const CrewMember& c);
/// Sets the `medbay_rate` of everybody aboard.
void update(ShipState& ship);
}
