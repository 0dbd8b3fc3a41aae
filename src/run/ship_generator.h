// How enemy ships are fitted out for the place where they are met.
//
//     const ShipPlan plan = ShipGenerator::generate("PIRATE", {.sector_level = 2, .seed = 7});
//     const ShipPtr ship = ShipState::create(plan.blueprint, false);
//     ShipGenerator::apply(*ship, plan);
//
// Planning is in ship_generator.cpp, applying in ship_fitting.cpp.
#pragma once

#include "gamedata/event_db.h"
#include "run/ship_plan.h"
#include "ship/difficulty.h"

#include <cstdint>
#include <string>
#include <string_view>

class Rng;
class ShipState;

namespace ShipGenerator {
/// Where and how a ship is met.
struct Meeting {
    int sector_level = 0; // from 0
    Difficulty difficulty = Difficulty::NORMAL;
    uint64_t seed = 0;
    XmlNodePtr ship_template = nullptr; // what the event asks for, if anything
    bool qe = true;                     // lists of the extended content
    RarityTable crew_table = {};        // empty: that of the event files
};

/// One ship of a blueprint list, or the ship of that name: one that is met at this sector level, if there is any.
std::string choose_blueprint(const std::string& fleet, int sector_level, Difficulty difficulty, Rng& rng);
/// Equal arguments give equal plans.
ShipPlan generate(const std::string& blueprint_name, const Meeting& meeting);
/// Lays the plan on a ship that was just built from the plan's blueprint.
void apply(ShipState& ship, const ShipPlan& plan);
}
