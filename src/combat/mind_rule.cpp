#include "combat/mind_rule.h"

namespace MindRule {
int level(ShipState&) { return 0; }
bool can_use(ShipState&) { return false; }
bool charged(ShipState&) { return false; }
std::string arm(ShipState&) { return {}; }
bool room_clicked(ShipState&, ShipState&, int) { return false; }
bool blocked_by_blackout(ShipState&, int) { return false; }
void queue_room(ShipState&, ShipState&, int) {}
double control_fraction(ShipState&) { return 0; }
void set_mind(CrewMember&, ShipState&, bool) {}
void release(ShipState&, int) {}
void on_hacked(ShipState&, bool) {}
void jump(ShipState&) {}
void ship_destroyed(ShipState&) {}
void tick(ShipState&, double) {}
void initiate(ShipState&) {}
void ai_update(ShipState&, bool) {}
}
