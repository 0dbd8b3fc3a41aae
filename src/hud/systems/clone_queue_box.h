// The dead who wait for the clone bay, in a stack above its power column, and a warning while the bay has no power to
// bring them back.
#pragma once

#include "battle/ship/crew_looks.h"
#include "core/vec2.h"

class Canvas;
class ShipState;

class CloneQueueBox {
  public:
    /// Pixels to leave free for the stack.
    static double height(const ShipState& ship);
    /// `anchor`: of the clone bay's box; `top`: where what stands above its bars ends.
    void draw(Canvas& canvas, const ShipState& ship, Vec2 anchor, double top, double seconds);

  private:
    void draw_stack(Canvas& canvas, const ShipState& ship, Vec2 foot);

    CrewLooks looks_;
};
