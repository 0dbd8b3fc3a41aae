// The jump animation as backdrops need it. The screen that jumps writes it, `AsteroidLayers` carries it.
#pragma once

#include "core/vec2.h"

struct JumpView {
    double k = 0;          // of the zoom, 0 to 1
    Vec2 center;           // frame point towards which all shrinks
    bool unpaused = false; // the ship is leaving: space moves even while the battle is paused
};
