// A place on the map of a sector, and what the run knows of it.
#pragma once

#include "core/vec2.h"
#include "run/events/event_record.h"
#include "run/map/space_record.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class RunStore;

/// What was first seen behind a beacon; it is the same at every visit.
struct BeaconSky {
    std::string back;
    std::optional<PlanetRecord> planet;
};

struct Beacon {
    int id = 0; // index in `StarMap::beacons`
    Vec2 pos;   // map pixels, whole ones
    Vec2i cell;
    std::vector<int> links; // in the order in which they were made; they lead both ways
    EventPtr event;         // plays on arrival
    int visited = 0;        // arrivals
    bool known = false;     // its marks can be seen, and with scanners what waits there
    bool nebula = false;
    bool exit = false;
    Env env = Env::NONE;
    bool fleet = false;             // the hunting fleet has taken it
    bool fleet_beaten = false;      // and lost a ship here: the next ones bring no points
    std::shared_ptr<RunStore> shop; // made when a store first opens there
    bool event_fresh = false;       // the event is new: it plays although the beacon was visited
    bool quest = false;
    bool ship_left = false;             // a hostile ship stayed when the player jumped away
    std::optional<ShipEvent> kept_ship; // that ship
    std::optional<BeaconSky> space;
    bool boss = false;           // last sector: the flagship is here
    bool fleet_changing = false; // last sector: the fleet takes this beacon next
};
