#include "combat/medbay_rule.h"

namespace MedbayRule {
double healing_speed(int, bool) { return 0; }
double hp_per_second(int, bool) { return 0; }
bool can_heal(ShipState&, CrewMember&) { return false; }
void update(ShipState&) {}
}
