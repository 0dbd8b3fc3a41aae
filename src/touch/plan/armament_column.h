// Weapons and drones as upright panels beside or above the enemy's window: one column, or two.
#pragma once

#include "touch/plan/plan.h"

#include <vector>

struct ArmamentColumn {
    double scale = 1;
    Rect bounds;
    std::vector<Rect> blocks; // what the panels cover
    std::optional<Spot> weapons;
    std::optional<Spot> drones;
};

/// Of the drones below the weapons, at scale 1; nothing of it for panels that are not there.
Vec2 stack_size(const Measures& now);
/// Both end at `right`. The drones stand below the weapons.
ArmamentColumn stacked_column(const Measures& now, double scale, double right, double top);
/// The drones stand right of the weapons.
ArmamentColumn parted_column(const Measures& now, double scale, double right, double top);
