// Crescents of light on the shield's edge where something struck it.
#pragma once

#include "core/vec2.h"

#include <vector>

class Canvas;
class ShipState;

class ShieldRipples {
  public:
    /// With an `id` of 0 or more, a ripple of the same id moves here and lives on: a beam's.
    void add(Vec2 at, int id);
    void update(double seconds);
    void draw(Canvas& canvas, const ShipState& ship) const;

  private:
    struct Ripple {
        Vec2 at;
        double age = 0;   // ends at a fixed one
        double depth = 0; // px that it reaches inwards
        int id = -1;
    };
    std::vector<Ripple> ripples_;
};
