#include "engine/circle_cut.h"

#include "core/numbers.h"
#include "engine/convex_cut.h"

namespace {
/// The circle is drawn as a polygon with so many sides, which is half a pixel off at a radius of 1000.
constexpr int SIDES = 96;
}

void image_cut_by_circle(Canvas& canvas, const TexturePtr& texture, const Rect& to, Vec2 center, double radius,
                         CircleSide keep, const Color& tint) {
    if (!texture) return;
    const Vec2 end = to.end();
    std::vector<Corner> inside = {{to.pos, tint, {0, 0}},
                                  {{end.x, to.pos.y}, tint, {1, 0}},
                                  {end, tint, {1, 1}},
                                  {{to.pos.x, end.y}, tint, {0, 1}}};
    // A polygon stands in for the circle. Each of its sides cuts off the part of the picture beyond it; together, these
    // pieces are the outside.
    const double center_to_side = radius * std::cos(PI / SIDES);
    for (int i = 0; i < SIDES && !inside.empty(); ++i) {
        const Vec2 outward = from_angle(TAU * i / SIDES);
        const auto distance_beyond = [&](const Corner& c) { return dot(c.at - center, outward) - center_to_side; };
        if (keep == CircleSide::OUTSIDE) {
            const auto piece = cut_convex(inside, distance_beyond);
            if (!piece.empty()) canvas.polygon(piece, texture);
        }
        inside = cut_convex(inside, [&](const Corner& c) { return -distance_beyond(c); });
    }
    if (keep == CircleSide::INSIDE && !inside.empty()) canvas.polygon(inside, texture);
}
