// The dock around the ship: somebody types, others repair, and one walks his round.
#pragma once

#include "core/vec2.h"

class Canvas;

class HangarScenery {
  public:
    void advance(double seconds);
    void draw(Canvas& canvas) const;

    /// Where the walking one is after so many pixels more.
    static Vec2 walk_step(Vec2 at, double pixels);

  private:
    double time_ = 0; // seconds
    Vec2 walker_{1245, 136};
};
