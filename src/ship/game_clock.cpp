#include "ship/game_clock.h"

#include "core/time_scale.h"

#include <algorithm>

namespace {
constexpr double TICKS_PER_SPEED_LEVEL = 7;
}

double GameClock::factor(double delta, int speed_level) {
    const double scale = time_scale();
    if (scale <= 0) return 0;
    const double ticks_per_second = BASE + TICKS_PER_SPEED_LEVEL * speed_level;
    const double ticks = std::min(delta / scale * ticks_per_second, MAX_FACTOR); // at normal time scale
    return ticks * scale;
}

double GameClock::real_delta(double delta) {
    const double scale = time_scale();
    return scale > 0 ? delta / scale : delta;
}
