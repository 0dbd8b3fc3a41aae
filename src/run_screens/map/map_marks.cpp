#include "run_screens/map/map_marks.h"

#include "core/numbers.h"
#include "engine/canvas.h"
#include "kit/hud_draw.h"

#include <algorithm>
#include <array>

namespace {
constexpr Vec2 SHIP_CORNER{-10, -32}; // top left of the ship's picture, from the point that it circles
constexpr double REACH = 20;          // px from a target to the outer edge of its brackets
constexpr double MAX_INSET = 5;

// Dotted lines are drawn in pieces, each with the same part of the picture of dots.
constexpr double PIECE = 10, LINE_WIDTH = 4, DOT = 5; // px
constexpr double END_OPACITY = 0.3;
constexpr double FIRST_COLUMN = 1; // of that part of the picture
}

void MapMarks::circling_ship(Canvas& canvas, const TexturePtr& ship, Vec2 around, double degrees) {
    canvas.set_transform(Transform::make(around, radians(degrees)));
    canvas.image(ship, SHIP_CORNER);
    canvas.reset_transform();
}

double MapMarks::bracket_inset(double seconds) { return rounded((1 - std::cos(TAU * seconds)) * MAX_INSET / 2); }

void MapMarks::brackets(Canvas& canvas, const TexturePtr& corner, Vec2 around, double inset) {
    if (!corner) return;
    const Vec2 size(corner->size);
    const double outer_edge = REACH - inset; // px from the target
    for (const bool right : {false, true})
        for (const bool below : {false, true}) {
            const Vec2 at(right ? outer_edge - size.x : -outer_edge, below ? outer_edge - size.y : -outer_edge);
            canvas.image(corner, {around + at, size}, WHITE, {.x = right, .y = below}); // mirrored to this corner
        }
}

void MapMarks::dotted_line(Canvas& canvas, Vec2 from, Vec2 to, const Color& color) {
    const double length = distance(from, to);
    if (length < 1) return; // too short to have a direction
    const Vec2 direction = (to - from) / length;
    const Vec2 side = Vec2(-direction.y, direction.x) * (LINE_WIDTH / 2); // from the middle of the line to its edge
    const auto faded = [&](double at) { return color.with_alpha(color.a * lerp(1, END_OPACITY, at / length)); };
    const TexturePtr dots = HudDraw::tex("map/dotted_line.png");
    for (double start = 0; start < length; start += PIECE) {
        const double end = std::min(start + PIECE, length);
        const Vec2 a = from + direction * start, b = from + direction * end;
        if (!dots) { // without the picture, a short line in each piece takes its place
            canvas.line(a, from + direction * std::min(start + DOT, end), faded(start), LINE_WIDTH);
            continue;
        }
        // Texture coordinates: as many columns of the picture as the piece is long.
        const double left = FIRST_COLUMN / dots->size.x, right = (FIRST_COLUMN + end - start) / dots->size.x;
        canvas.polygon(std::array<Corner, 4>{{{a - side, faded(start), {left, 0}},
                                              {b - side, faded(end), {right, 0}},
                                              {b + side, faded(end), {right, 1}},
                                              {a + side, faded(start), {left, 1}}}},
                       dots);
    }
}
