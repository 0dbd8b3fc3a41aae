#include "combat/ship_ai.h"

ShipAI::ShipAI(ShipState& commanded, Rng& draws)
    : ship(commanded)
    , rng(draws) {}

void ShipAI::tick(double) {}
TeleportCommand ShipAI::get_teleport_command() { return {}; }
bool ShipAI::required_evac() const { return false; }
int ShipAI::evac_room(const ShipState&, bool) { return -1; }
