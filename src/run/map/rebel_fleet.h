// The fleet that hunts the player across a sector: a disc that moves to the right with every jump, and takes the beacons
// that it reaches.
#pragma once

#include "core/vec2.h"

#include <vector>

class EventEngine;
class Rng;
class StarMap;

class RebelFleet {
  public:
    /// Where it waits when a sector is entered.
    static RebelFleet start(Rng& rng);

    double radius() const;
    bool covers(Vec2 p) const;
    /// How far it will go at the next move, in map pixels. It is slower after whoever leaves a nebula beacon.
    int next_move(bool leaving_nebula, bool nebula_sector) const;
    /// Moves, and answers how far.
    int advance(bool leaving_nebula, bool nebula_sector);
    /// The beacons inside the disc that are not the fleet's yet.
    std::vector<int> newly_covered(const StarMap& map) const;
    /// Makes a beacon the fleet's: its store and whoever was left there are gone, and ships of the fleet wait.
    static void overtake(StarMap& map, int id, EventEngine& engine);

    Vec2 center;           // in the coordinates of the beacons
    int pursuit_delay = 0; // moves: below 0 it stands still, above 0 it hurries
    int last_move = 0;
};

template <class V> void fields(V& v, RebelFleet& f) {
    v("center", f.center);
    v("pursuit_delay", f.pursuit_delay);
    v("last_move", f.last_move);
}
