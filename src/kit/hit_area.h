// Where the pointer meets a button.
#pragma once

#include "core/rect.h"

/// Edges do not count, so that of two buttons side by side at most one is met.
constexpr bool strictly_inside(const Rect& rect, Vec2 at) {
    return at.x > rect.pos.x && at.y > rect.pos.y && at.x < rect.end().x && at.y < rect.end().y;
}
