#include "combat/battery_rule.h"

namespace BatteryRule {
bool ready(ShipState&) { return false; }
bool turn_on(ShipState&, bool) { return false; }
void turn_off(ShipState&) {}
void tick(ShipState&, double) {}
void jump(ShipState&) {}
double cooldown_fraction(ShipState&) { return 0; }
void check_battery_power(ShipState&) {}
int remove_battery_power(ShipState&, SystemState&) { return 0; }
}
