#include "combat/crew_combat.h"

namespace CrewCombat {
CrewList opponents(ShipState&, CrewMember&) { return {}; }
void update_targets(ShipState&) {}
void set_target(CrewMember&, const std::shared_ptr<CrewMember>&, bool) {}
bool update_attack(ShipState&, CrewMember&, double) { return false; }
bool consume_damage(ShipState&, CrewMember&) { return false; }
bool enemy_lockdown(ShipState&, CrewMember&) { return false; }
Vec2 aim_point(ShipState&, CrewMember&) { return {}; }
void shoot(ShipState&, CrewMember&, Vec2, bool, double) {}
void update_shots(ShipState&, CrewMember&, double) {}
int firing_frame(Vec2, Vec2) { return 0; }
void update_ion_drone(ShipState&, CrewMember&, double) {}
bool ion_status7(ShipState&, CrewMember&) { return false; }
}
