#include "battle/ship/jump_painter.h"

#include "battle/ship/hull_painter.h"
#include "battle/ship/ship_frame.h"
#include "gamedata/varn_data.h"

#include <algorithm>

namespace {
constexpr double FADE_FROM = 1.0;    // seconds into the jump at which the hull begins to fade
constexpr double FADE_TIME = 0.5;    // seconds that the hull takes to fade
constexpr double GLARE_UNTIL = 0.75; // progress of the fading at which the glare has crossed the hull
}

JumpPainter::JumpPainter()
    : star_(varn_data().texture("img/effects/glowing_star.png")) {}

double JumpPainter::jump_progress(double jump_time) {
    return std::clamp((jump_time - FADE_FROM) / FADE_TIME, 0.0, 1.0);
}

Rect JumpPainter::jump_glare(double progress, Vec2i hull_size, bool player) {
    const double crossed = std::min(progress / GLARE_UNTIL, 1.0); // share of the hull that the glare has crossed
    const Vec2 hull(hull_size);
    double size = 0; // px; grows from 64 to about 600 in the middle of the hull, then shrinks to 0
    if (crossed > 0 && crossed < 1) size = crossed < 0.5 ? 1200 * crossed + 64 : 1200 * (1 - crossed);
    // The glare crosses a player's ship from left to right, and an enemy from its lower to its upper edge.
    const Vec2 center = player ? Vec2(crossed * hull.x, hull.y / 2) : Vec2(hull.x / 2, hull.y * (1 - crossed));
    return {center - Vec2(size / 2, size / 2), {size, size}};
}

void JumpPainter::draw(const ShipFrame& frame, const HullPainter& hull, double jump_time) const {
    const double progress = jump_progress(jump_time);
    hull.draw_hull(frame, 1 - progress);
    if (hull.picture()) draw_glare(frame, hull.picture()->size, progress);
    hull.draw_thrusters(frame, 1 - std::min(progress / GLARE_UNTIL, 1.0));
}

void JumpPainter::draw_glare(const ShipFrame& frame, Vec2i hull_size, double progress) const {
    const Rect place = jump_glare(progress, hull_size, frame.ship.is_player);
    if (place.size.x > 0) frame.canvas.image(star_, place.moved(frame.ship.hull_position()));
}
