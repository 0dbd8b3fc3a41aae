#include "touch/measure/touch_enemy_window.h"

#include "core/numbers.h"
#include "kit/hud_layout.h"
#include "profile/game_options.h"
#include "touch/measure/layout_kind.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double MOST_WIDTH = 0.42; // of the canvas
constexpr double TOLERANCE = 0.0001;

/// 0 when even the smallest is too large.
double largest_scale(double limit) {
    double best = 0;
    for (const double scale : TouchEnemyWindow::SCALES)
        if (scale <= limit + TOLERANCE) best = scale;
    return best;
}
}

Transform TouchEnemyWindow::place(Vec2 canvas) {
    const double height = layout_height(canvas);
    const double scale =
        std::max(1.0, largest_scale(std::min(canvas.x * MOST_WIDTH / ART.size.x, height / ART.size.y)));
    const double room = height - ART.size.y * scale;
    const double edge = ART.pos.x - HudLayout::ENEMY_FRAME.pos.x; // left of the art
    return at({rounded(canvas.x - (ART.size.x + edge) * scale) + edge * scale,
               double(rounded(GameOptions::is_tall(canvas) ? room : room / 2))},
              scale);
}

Transform TouchEnemyWindow::at(Vec2 corner, double scale) { return {{scale, 0}, {0, scale}, corner - ART.pos * scale}; }

Transform TouchEnemyWindow::for_flagship(const Transform& usual) {
    constexpr Rect FRAME = HudLayout::ENEMY_FRAME_BOSS;
    constexpr double LEAST = 0.5, STEPS = 16;
    const double limit = ART.size.y * usual.x.x / FRAME.size.y;
    double scale = largest_scale(limit);
    if (scale == 0) scale = std::max(LEAST, std::floor(limit * STEPS) / STEPS);
    const Vec2 corner = usual * ART.end() - FRAME.size * scale;
    return {{scale, 0}, {0, scale}, rounded(corner) - FRAME.pos * scale};
}
