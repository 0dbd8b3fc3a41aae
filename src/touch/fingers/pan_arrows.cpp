#include "touch/fingers/pan_arrows.h"

#include "engine/canvas.h"

namespace {
constexpr Color FILL{0.03f, 0.06f, 0.08f, 0.72f};
constexpr Color LINE = Color::bytes(235, 245, 229);
constexpr Color DIM_LINE{0.92f, 0.96f, 0.9f, 0.3f}; // for an arrow that has no effect, as its end is reached
constexpr double TOLERANCE = 0.001;                 // for `PanArrows::pan`
constexpr Vec2 HEAD{18, 36};                        // px, size of the arrowhead at scale 1

/// `live`: the scene can be panned further in the direction of the arrow.
void draw_arrow(Canvas& canvas, const Rect& arrow, bool points_left, bool live) {
    const double scale = arrow.size.x / PanArrows::SIZE.x;
    const Color& color = live ? LINE : DIM_LINE;
    canvas.fill(arrow, FILL);
    canvas.outline(arrow.grown(-scale), color, 2 * scale);
    const Vec2 middle = arrow.center(), half = HEAD / 2 * scale;
    const double to_tip = points_left ? -half.x : half.x;
    const std::array triangle{middle + Vec2(to_tip, 0), middle + Vec2(-to_tip, -half.y),
                              middle + Vec2(-to_tip, half.y)};
    canvas.polygon(triangle, color);
}
}

std::optional<double> PanArrows::end_at(Vec2 canvas_point) const {
    if (!can_pan || !shown()) return std::nullopt;
    const Vec2 at = canvas_transform().inverse() * canvas_point;
    for (const int end : {0, 1})
        if (arrows[size_t(end)].contains(at)) return end;
    return std::nullopt;
}

void PanArrows::draw(Canvas& canvas) {
    if (!can_pan) return;
    const bool at_left_end = pan <= TOLERANCE, at_right_end = pan >= 1 - TOLERANCE;
    draw_arrow(canvas, arrows[0], true, !at_left_end);
    draw_arrow(canvas, arrows[1], false, !at_right_end);
}
