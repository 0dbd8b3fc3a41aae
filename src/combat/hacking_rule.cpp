#include "combat/hacking_rule.h"

namespace HackingRule {
std::shared_ptr<SystemState> system(ShipState&) { return {}; }
std::shared_ptr<SystemState> ensure_virtual(ShipState&) { return {}; }
std::shared_ptr<Drone> drone(ShipState&) { return {}; }
bool functioning(const SystemState*) { return false; }
bool has_target(ShipState&) { return false; }
bool blocked(ShipState&) { return false; }
bool can_hack(ShipState&) { return false; }
bool button_active(ShipState&) { return false; }
std::string arm(ShipState&) { return {}; }
bool start_hacking(ShipState&, Handle<SystemState>) { return false; }
bool room_clicked(ShipState&, int) { return false; }
int target_room(ShipState&) { return 0; }
bool can_pulse(ShipState&) { return false; }
bool pulsing(ShipState&) { return false; }
bool initiate_pulse(ShipState&) { return false; }
double pulse_fraction(ShipState&) { return 0; }
void stop(ShipState&) {}
void tick(ShipState&, double) {}
void update_ship(ShipState&) {}
bool any_hacked(ShipState&) { return false; }
Landing pick_landing(ShipState&, int, Rng&) { return {}; }
void ai_update(ShipState&, Rng&) {}
}
