#include "ship/game_clock.h"

#include "core/time_scale.h"

#include <doctest/doctest.h>

TEST_CASE("a game second has 16 ticks; long frames simulate less, but a high time scale does not count as long") {
    const struct {
        double seconds, scale, ticks;
    } cases[] = {
        {1.0 / 60, 1, 16.0 / 60}, {1.0 / 30, 1, 0.5}, {0.1, 1, 0.5},      {1.0 / 60, 2, 16.0 / 60},
        {3.0 / 60, 3, 48.0 / 60}, {1, 2, 1.0},        {1.0 / 60, 0, 0.0}, {1.0 / 60, -1, 0.0},
    };
    for (const auto& c : cases) {
        CAPTURE(c.seconds);
        CAPTURE(c.scale);
        set_time_scale(c.scale);
        CHECK(GameClock::factor(c.seconds) == doctest::Approx(c.ticks));
        CHECK(GameClock::real_delta(c.seconds) == doctest::Approx(c.scale > 0 ? c.seconds / c.scale : c.seconds));
    }
    set_time_scale(1);
    CHECK(GameClock::factor(0.01, 2) == doctest::Approx(0.3));
}
