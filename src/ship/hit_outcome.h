// What a hit did: shown as numbers by the views, read by statistics and mods.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct HitOutcome {
    int room = -1;
    int hull = 0;   // before the filter `damage_hull`
    int system = 0; // before the filter `damage_system`
    int ion = 0;
    int crew = 0; // members hit
    bool fire = false;
    bool breach = false;
    std::vector<std::string> resisted; // augments that stopped a part of the hit
    bool lockdown = false;
    bool shard = false; // struck by a crystal shard
};

struct BeamOutcome : HitOutcome {
    int tile = -1;
    bool new_room = false; // another room than at the step before
    int killed = 0;
};

template <class V> void fields(V& v, HitOutcome& h) {
    v("room", h.room);
    v("hull", h.hull);
    v("system", h.system);
    v("ion", h.ion);
    v("crew", h.crew);
    v("fire", h.fire);
    v("breach", h.breach);
    v("resisted", h.resisted);
    v("lockdown", h.lockdown);
    v("shard", h.shard);
}
template <class V> void fields(V& v, BeamOutcome& b) {
    fields(v, static_cast<HitOutcome&>(b));
    v("tile", b.tile);
    v("new_room", b.new_room);
    v("killed", b.killed);
}

/// What the last hit on the super shield did.
struct SuperHit {
    int lost = 0;
    int total = 0;
    bool resisted = false;
};
