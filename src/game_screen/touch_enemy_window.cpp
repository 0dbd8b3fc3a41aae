#include "game_screen/touch_enemy_window.h"

#include "core/command_line.h"
#include "core/log.h"
#include "core/numbers.h"
#include "kit/hud_layout.h"
#include "profile/game_options.h"

#include <algorithm>

namespace {
constexpr Rect ART{6, 5, 388, 537}; // of the window, in its frame
constexpr double MOST_WIDTH = 0.42; // of the canvas
constexpr double SHARP_SCALES[] = {1, 1.125, 1.25, 4.0 / 3, 1.375, 1.5, 1.625, 5.0 / 3, 1.75, 1.875, 2};
constexpr double TOLERANCE = 0.0001;

double largest_scale(double limit) {
    double best = 1;
    for (const double scale : SHARP_SCALES)
        if (scale <= limit + TOLERANCE) best = scale;
    return best;
}
}

Transform TouchEnemyWindow::place(Vec2 canvas) {
    const bool tall = canvas.y >= GameOptions::HUD_TALL_MIN_H;
    const double height = tall ? canvas.y : std::min(canvas.y, HudLayout::FRAME.y);
    const double scale = largest_scale(std::min(canvas.x * MOST_WIDTH / ART.size.x, height / ART.size.y));
    const double room = height - ART.size.y * scale;
    const Vec2 corner(rounded(canvas.x - ART.end().x * scale), rounded(tall ? room : room / 2) - ART.pos.y * scale);
    return Transform::make(corner - HudLayout::ENEMY_FRAME.pos * scale, 0, {scale, scale});
}

TouchEnemyWindow::Center TouchEnemyWindow::flagship_center() {
    for (const std::string_view word : command_line().values("--flagship-center=")) {
        if (word == "rooms") return Center::ROOMS;
        if (word == "model") return Center::MODEL;
        log_warning("--flagship-center=%s: expected rooms|model", word);
    }
    return Center::MODEL;
}
