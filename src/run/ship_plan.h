// How an enemy ship of a run is fitted out. The run keeps the plan with the encounter and saves it: the ship is the
// same each time it is built.
#pragma once

#include "core/ordered_map.h"

#include <string>
#include <vector>

struct ShipPlan {
    std::string blueprint;
    OrderedMap<std::string, int> levels; // of every system that the ship carries
    OrderedMap<std::string, int> max;    // as far as planning could raise it
    std::vector<std::string> crew;       // races, group after group
    std::vector<int> crew_groups;        // how many belong to each; all to one when it is empty
    std::vector<std::string> weapons;    // by mount
    std::vector<std::string> drones;
    int drone_parts = 0;
    std::vector<std::string> augments_removed;

    bool operator==(const ShipPlan&) const = default;
};

template <class V> void fields(V& v, ShipPlan& plan) {
    v("blueprint", plan.blueprint);
    v("levels", plan.levels);
    v("max", plan.max);
    v("crew", plan.crew);
    v("crew_groups", plan.crew_groups);
    v("weapons", plan.weapons);
    v("drones", plan.drones);
    v("drone_parts", plan.drone_parts);
    v("augments_removed", plan.augments_removed);
}
