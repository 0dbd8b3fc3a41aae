// The shape of the game's windows and bands: a rectangle whose corners are cut off.
#pragma once

#include "core/rect.h"

#include <array>

/// The eight corners of a rectangle whose corners are cut off, clockwise from the left end of the top edge. `cut`: how
/// much shorter each edge is at both ends, in pixels.
constexpr std::array<Vec2, 8> chamfered(const Rect& rect, double cut) {
    const Vec2 a = rect.pos, b = rect.end();
    return {{{a.x + cut, a.y},
             {b.x - cut, a.y},
             {b.x, a.y + cut},
             {b.x, b.y - cut},
             {b.x - cut, b.y},
             {a.x + cut, b.y},
             {a.x, b.y - cut},
             {a.x, a.y + cut}}};
}
