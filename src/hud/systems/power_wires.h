// Draws the wires of the bottom bar: one up along the reactor's power bars, and one from each system's box to the next.
// They glow while the reactor has free power.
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

    /// Draws the wire beside a reactor with `bars` power bars. It glows beside the `free` ones, which are the lowest.
    void draw_reactor_wire(Canvas& canvas, int bars, int free);
    /// Draws the wires from system to system, glowing if `lit`. `main_only`: without weapons and drones.
    static void draw_box_wires(Canvas& canvas, const SystemsBarPlan& plan, const ShipState& ship, bool lit,
                               bool main_only);

  private:
    /// The wire beside a reactor with `bars` power bars, as high as the lowest `lit` of them. The result is cached.
    const TexturePtr& reactor_wire(int bars, int lit);
    /// Makes the part of the wire transparent that is more than `height` pixels above the reactor's lower end.
    void clear_above(Image& wire, int height) const;

    Image wire_;                                              // the wire at its full length
    Image mask_;                                              // the shape that `clear_above` cuts out of the wire
    std::map<std::pair<int, int>, TexturePtr> reactor_wires_; // results of `reactor_wire`, by `bars` and `lit`
};
