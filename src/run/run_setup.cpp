#include "run/run_setup.h"

#include "ship/crew/crew_member.h"
#include "ship/ship_environment.h"
#include "ship/ship_state.h"

#include <algorithm>

void apply_setup(ShipState& ship, const RunSetup& setup) {
    if (!setup.ship_name.empty()) ship.ship_title = setup.ship_name;
    for (size_t i = 0; i < std::min(setup.crew.size(), ship.crew.size()); ++i)
        if (ship.crew[i]->race == setup.crew[i].race) CrewIdentity::apply(*ship.crew[i], setup.crew[i]);
    ship.env->restore_oxygen(setup.oxygen);
}
