#include "combat/cloak_rule.h"

namespace CloakRule {
bool ready(ShipState&) { return false; }
bool turn_on(ShipState&) { return false; }
void turn_off(ShipState&) {}
void tick(ShipState&, double) {}
void set_max_time(SystemState&, double) {}
void fired_weapon(ShipState&) {}
void jump(ShipState&) {}
double remaining_fraction(ShipState&) { return 0; }
}
