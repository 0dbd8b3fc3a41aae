#include "combat/artillery_rule.h"

namespace ArtilleryRule {
double cooldown_modifier(int) { return 0; }
double charge_time(const WeaponState&, int) { return 0; }
void tick(ShipState&, double) {}
bool ready_to_fire(ShipState&, WeaponState&) { return false; }
std::vector<Vec2> pick_points(ShipState&, WeaponState&, Rng&) { return {}; }
void jump(ShipState&) {}
}
