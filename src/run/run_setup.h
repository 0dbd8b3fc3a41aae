// How a run begins, as the hangar or a developer chose it. It is saved with the run, which can so begin again.
#pragma once

#include "core/keep.h"
#include "core/ordered_map.h"
#include "ship/crew/crew_identity.h"
#include "ship/difficulty.h"

#include <string>
#include <vector>

class ShipState;

struct RunSetup {
    std::string ship = "PLAYER_SHIP_HARD"; // blueprint
    Difficulty difficulty = Difficulty::NORMAL;
    std::string sector_desc = {}; // description of the first sector; the usual one when empty
    bool qe = true;               // the extended content
    std::string ship_name = {};
    std::vector<CrewIdentityRecord> crew = {}; // in the ship's order
    OrderedMap<int, double> oxygen = {};       // percent, by room
};

/// Gives its ship its name, its crew their names and looks, and its rooms their air. Crew of another race than
/// chosen, and rooms that the ship lacks, are left alone.
void fit_out(ShipState& ship, const RunSetup& setup);

template <class V> void fields(V& v, RunSetup& s) {
    v("ship", s.ship);
    v("difficulty", s.difficulty);
    v("sector_desc", s.sector_desc, Keep::MEMORY); // of the first start alone
    v("qe", s.qe);
    v("ship_name", s.ship_name);
    v("crew", s.crew);
    v("oxygen", s.oxygen);
}
