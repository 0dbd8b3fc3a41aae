// A hostile ship that stayed at a beacon when the player left, as it will be met again.
#pragma once

#include "core/ordered_map.h"
#include "run/ship_plan.h"
#include "ship/system_name.h"

#include <optional>
#include <string>
#include <vector>

class ShipState;

struct KeptCrew {
    std::string race;
    std::string name_long;
    std::string name_short;
    bool male = true;
    OrderedMap<std::string, int> skills; // points by name
};

struct KeptShipState {
    int hull = 0;
    int missiles = 0;
    int drone_parts = 0;
    std::vector<std::string> augments;
    OrderedMap<SystemName, int> levels; // of its systems
    std::vector<KeptCrew> crew;
    std::vector<std::string> weapons;
    std::vector<std::string> drones;
};

struct KeptShip {
    std::string blueprint;
    ShipPlan plan;
    std::optional<KeptShipState> state; // none: it was never built
};

KeptShipState kept_state(const ShipState& ship);
/// On a ship that was just built from its plan.
void apply_kept_state(ShipState& ship, const KeptShipState& state);

template <class V> void fields(V& v, KeptCrew& c) {
    v("race", c.race);
    v("name_long", c.name_long);
    v("name_short", c.name_short);
    v("male", c.male);
    v("skills", c.skills);
}

template <class V> void fields(V& v, KeptShipState& s) {
    v("hull", s.hull);
    v("missiles", s.missiles);
    v("drone_parts", s.drone_parts);
    v("augments", s.augments);
    v("levels", s.levels);
    v("crew", s.crew);
    v("weapons", s.weapons);
    v("drones", s.drones);
}

template <class V> void fields(V& v, KeptShip& k) {
    v("blueprint", k.blueprint);
    v("plan", k.plan);
    v("state", k.state);
}
