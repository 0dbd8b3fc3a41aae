#include "ship/game_clock.h"

#include <algorithm>

namespace {
constexpr double TICKS_PER_SPEED_LEVEL = 7;
double scale = 1;
}

double GameClock::time_scale() { return scale; }
void GameClock::set_time_scale(double new_scale) { scale = new_scale; }

double GameClock::factor(double delta, int speed_level) {
    if (scale <= 0) return 0;
    return std::min(delta / scale * (BASE + TICKS_PER_SPEED_LEVEL * speed_level), MAX_FACTOR) * scale;
}

double GameClock::real_delta(double delta) { return scale > 0 ? delta / scale : delta; }
