// The boxes of the upgrades tab: a column of levels for each system, and the cells of the reactor.
#pragma once

#include "core/vec2.h"

#include <string_view>

class Canvas;

/// What a box shows of a system, or of the reactor.
struct UpgradeLevels {
    int level = 0;   // the ship's
    int pending = 0; // bought since the tab opened
    int max = 0;
    int price = -1; // of the next level; -1 when there is none
    int scrap = 0;  // that the player has
};

namespace UpgradeBoxes {
inline constexpr double WIDTH = 66; // pixels
inline constexpr double TOP_HEIGHT = 150, BOTTOM_HEIGHT = 113;
inline constexpr Vec2 REACTOR_SIZE{272, 113};

/// `top`: in the upper row, whose boxes are higher.
void draw_system(Canvas& canvas, Vec2 at, bool top, std::string_view system, const UpgradeLevels& levels, bool hot);
/// A place without a system.
void draw_empty(Canvas& canvas, Vec2 at, bool top);
void draw_reactor(Canvas& canvas, Vec2 at, const UpgradeLevels& levels, bool hot);
}
