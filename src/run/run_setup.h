// What the hangar chose for a run: it starts the run and is saved with it.
#pragma once

#include "core/ordered_map.h"
#include "ship/crew/crew_identity.h"

#include <string>
#include <vector>

class ShipState;

struct RunSetup {
    std::string ship; // blueprint
    int difficulty = 1;
    bool qe = true; // the extended content
    std::string ship_name;
    std::vector<CrewIdentityRecord> crew; // in the ship's order
    OrderedMap<int, double> oxygen;       // percent, by room
};

/// Gives a new run's ship its name, its crew their names and looks, and its rooms their air. Crew of another race than
/// chosen, and rooms that the ship lacks, are left alone.
void fit_out(ShipState& ship, const RunSetup& setup);

template <class V> void fields(V& v, RunSetup& s) {
    v("ship", s.ship);
    v("difficulty", s.difficulty);
    v("qe", s.qe);
    v("ship_name", s.ship_name);
    v("crew", s.crew);
    v("oxygen", s.oxygen);
}
