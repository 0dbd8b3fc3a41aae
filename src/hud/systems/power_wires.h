// The wires that carry power from the reactor to the boxes of the systems. They glow while there is some to give, the
// one beside the reactor as far up as its free bars reach.
#pragma once

#include "core/texture.h"

#include <map>
#include <utility>

class Canvas;
class ShipState;
struct SystemsBarPlan;

class PowerWires {
  public:
    PowerWires();

    void draw_reactor_wire(Canvas& canvas, int bars, int free);
    /// From box to box; with `main_only` not on to weapons and drones.
    static void draw_box_wires(Canvas& canvas, const SystemsBarPlan& plan, const ShipState& ship, bool lit,
                               bool main_only);

  private:
    /// What is left of it beside `bars` bars when only the lower `lit` of them have a wire.
    const TexturePtr& reactor_wire(int bars, int lit);
    void clear_above(Image& wire, int height) const;

    Image wire_;
    Image mask_;
    std::map<std::pair<int, int>, TexturePtr> made_; // by bars and lit bars
};
