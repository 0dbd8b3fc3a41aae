#include "combat/clonebay_rule.h"

namespace ClonebayRule {
bool has_clonebay(ShipState&) { return false; }
int clone_power(ShipState&) { return 0; }
double clone_time(int) { return 0; }
void collect_dead(ShipState&, const std::vector<std::shared_ptr<ShipState>>&) {}
std::shared_ptr<CrewMember> tick(ShipState&, double) { return {}; }
bool clone(ShipState&, const std::shared_ptr<CrewMember>&) { return false; }
void apply_skill_loss(CrewMember&) {}
void jump_heal(ShipState&) {}
void kill_no_clone(CrewMember&) {}
bool dying(ShipState&) { return false; }
double progress(ShipState&) { return 0; }
}
