// Places upright weapon and drone panels beside or above the enemy's window.
#pragma once

#include "touch/plan/plan.h"

#include <vector>

/// The weapon and drone panels, placed together.
struct ArmamentColumn {
    double scale = 1;
    Rect bounds;
    std::vector<Rect> blocks; // the areas that the panels cover
    std::optional<Spot> weapons;
    std::optional<Spot> drones;
};

/// The size of the weapon panel with the drone panel below it, at scale 1. Either may be missing.
Vec2 stacked_panels_size(const Measures& measures);
/// Places the drone panel below the weapon panel. `right`: x of their right edges. `top`: y of the upper one.
ArmamentColumn stacked_panels(const Measures& measures, double scale, double right, double top);
/// Places the drone panel right of the weapon panel. `right`: x of its right edge. `top`: y of both.
ArmamentColumn side_by_side_panels(const Measures& measures, double scale, double right, double top);
