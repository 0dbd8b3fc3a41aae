// Where a touch screen shows the enemy's window: at its right edge, as large as its art stays sharp.
#pragma once

#include "core/transform.h"

#include <array>

namespace TouchEnemyWindow {
/// What nothing may cover of the usual window, on the frame.
inline constexpr Rect ART{878, 50, 388, 537};
/// At which its art stays sharp.
inline constexpr std::array SCALES = {1.0, 1.125, 1.25, 4.0 / 3, 1.375, 1.5, 1.625, 5.0 / 3, 1.75, 1.875, 2.0};

// All of these lead from the frame to the canvas.
/// Tall canvases have it at their bottom, others in the middle.
Transform place(Vec2 canvas);
/// With the top left of its art at `corner`.
Transform at(Vec2 corner, double scale);
/// The flagship's larger window in place of the usual one: no higher than its art, and in the same lower right corner.
Transform for_flagship(const Transform& usual);
}
