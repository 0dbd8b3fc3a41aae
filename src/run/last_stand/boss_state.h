// What a run knows of the flagship in the last sector: `std::optional<BossState> boss`, and none in other sectors.
#pragma once

#include "combat/flagship_rule.h"

#include <vector>

struct BossState : BossFight {
    BossState() { stage = 0; } // the stage last started

    bool active = true;    // until the last stage is destroyed
    std::vector<int> path; // beacons, from where the flagship started to the base
    int loc = 0;           // where in `path` it is
    bool jumping = false;  // it gets ready for the next beacon
    bool reversed = false; // `path` is turned round: it retreats from the base
    int arrived = 0;       // turns that it has held the base
    int base = -1;         // beacon
    int next_stage = 1;
    bool death_began = true; // false from the start of the last stage until its hull is gone
    bool won = false;        // the last stage is exploding or gone: nothing can lose the run now
    double wait_t = -1;      // seconds into a wait, below 0 while none runs
};

template <class V> void fields(V& v, BossState& b) {
    fields(v, static_cast<BossFight&>(b));
    v("active", b.active);
    v("path", b.path);
    v("loc", b.loc);
    v("jumping", b.jumping);
    v("reversed", b.reversed);
    v("arrived", b.arrived);
    v("base", b.base);
    v("next_stage", b.next_stage);
    v("death_began", b.death_began);
    v("won", b.won);
    v("wait_t", b.wait_t);
}
