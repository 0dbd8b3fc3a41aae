#include "combat/super_shield_rule.h"

namespace SuperShieldRule {
void loop(ShipState&) {}
void jump(ShipState&) {}
void instant_charge(ShipState&) {}
void drain(ShipState&) {}
void power(ShipState&, int) {}
void flagship_stage(ShipState&, int) {}
double alpha(const ShipState&) { return 0; }
}
