#include "combat/drone_system_rule.h"

namespace DroneSystemRule {
void load_drones(ShipState&) {}
void set_drones(ShipState&, const std::vector<std::string>&) {}
bool swap_drones(ShipState&, int, int) { return false; }
int power_used(ShipState&) { return 0; }
bool fits(ShipState&, SystemState&, Drone&) { return false; }
void sync(ShipState&) {}
std::string power_drone(ShipState&, Drone&) { return {}; }
void depower_drone(ShipState&, Drone&) {}
void player_depower(ShipState&, Drone&) {}
bool set_deployed(ShipState&, Drone&, bool) { return false; }
std::string player_toggle(ShipState&, Drone&) { return {}; }
void tick(ShipState&, double) {}
void update_bonus(ShipState&) {}
void recall(ShipState&, Drone&) {}
void check_max_power(ShipState&) {}
void force_decrease(ShipState&, int) {}
bool depower_last(ShipState&) { return false; }
void jump(ShipState&) {}
void ship_destroyed(ShipState&) {}
}
