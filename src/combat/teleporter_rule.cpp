#include "combat/teleporter_rule.h"

namespace TeleporterRule {
bool functioning(ShipState&) { return false; }
bool charged(ShipState&) { return false; }
void start_cooldown(ShipState&) {}
double cooldown_seconds(int) { return 0; }
int prepared_crew(ShipState&) { return 0; }
CrewList crew_of_side(ShipState&, bool) { return {}; }
bool can_send(ShipState&, ShipState*) { return false; }
bool send_super_blocked(ShipState&, ShipState*) { return false; }
bool super_blocked(ShipState&, ShipState*) { return false; }
bool can_receive(ShipState&, ShipState*, bool) { return false; }
bool can_teleport(ShipState&, CrewMember&) { return false; }
CrewList pick_party(ShipState&, int, bool) { return {}; }
int available_room(ShipState&, CrewMember&, int) { return 0; }
bool place_arrival(ShipState&, const std::shared_ptr<CrewMember>&, int) { return false; }
void reset_crew_state(CrewMember&) {}
}
