#include "combat/crew_ai.h"

#include "ship/ship_state.h"

CrewAI::CrewAI(ShipState& manned)
    : ship(manned)
    , ai_on(!manned.is_player) {}

void CrewAI::tick() {}
bool CrewAI::controllable(const CrewMember& who) const {
    return !all_ai && who.player_owned && !who.is_drone() && !who.mind_controlled;
}
void CrewAI::set_teleport_request(int n) { teleport_request_ = n; }
bool CrewAI::ready_for_teleport() const { return false; }
