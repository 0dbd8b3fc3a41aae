#include "hud/status/ship_alarms.h"

#include "ship/ship_environment.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"

#include <algorithm>

bool air_is_low(const ShipState& ship) {
    constexpr double LOW = 25; // percent
    const bool breathes = ship.blueprint.name.find("ANAEROBIC") == std::string::npos;
    return breathes && ship.env->average_oxygen() < LOW;
}

bool shields_critical(const ShipState& ship) {
    const SystemState* shields = ship.sys("shields");
    constexpr int BARS_PER_LAYER = 2;
    return shields && shields->get_level() >= BARS_PER_LAYER && shields->get_level() - shields->damage < BARS_PER_LAYER;
}

int hull_band(const ShipState& ship) {
    const double share = double(ship.hull) / std::max(ship.max_hull, 1);
    if (share <= 0.25) return 3;
    if (share <= 0.5) return 2;
    return share <= 0.75 ? 1 : 0;
}
