// Cutting convex shapes along a line, with the colours and texture places of their corners.
#pragma once

#include "engine/canvas.h"

#include <vector>

/// The part where `side`, which must change evenly across the shape, is not negative. May be empty.
template <class Side> std::vector<Corner> cut_convex(const std::vector<Corner>& shape, Side side) {
    std::vector<Corner> result;
    for (size_t i = 0; i < shape.size(); ++i) {
        const Corner &a = shape[i], &b = shape[(i + 1) % shape.size()];
        const double at_a = side(a), at_b = side(b);
        if (at_a >= 0) result.push_back(a);
        if ((at_a < 0) == (at_b < 0)) continue;
        const double share = at_a / (at_a - at_b);
        result.push_back({lerp(a.at, b.at, share), lerp(a.color, b.color, share), lerp(a.uv, b.uv, share)});
    }
    return result;
}
