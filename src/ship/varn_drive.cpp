#include "ship/varn_drive.h"

#include "ship/ship_state.h"

namespace VarnDrive {
namespace {
bool works(const SystemState* system) { return system && system->effective_power() > 0 && system->hack_effect() < 2; }
}

bool ship_flying(ShipState& ship) {
    const bool automated = !ship.is_player && ship.blueprint.crew.empty();
    return works(ship.sys("engines")) && works(ship.sys("pilot")) && (automated || ship.is_manned("pilot"));
}
}
