#include "touch/touch_layout.h"

#include "kit/hud_layout.h"
#include "support/plain_measures.h"
#include "touch/controls.h"
#include "touch/plan_parts.h"

#include <doctest/doctest.h>

#include <algorithm>

namespace {
/// Eight aboard, and more systems with more power.
Measures well_equipped(Vec2 canvas, LayoutKind kind) {
    Measures now = plain_measures(canvas, kind);
    now.crew.size.y = 240;
    now.reactor = {0, 467, 90, 253};
    now.system_boxes.clear();
    for (int i = 0; i < 8; ++i) now.system_boxes.push_back({58 + 40.0 * i, 563, 64, 157});
    now.bar_right = 402;
    return now;
}

void ask_for(Measures& now, double top, double bottom, double weapons) {
    now.sizes.top = top;
    now.sizes.bottom = bottom;
    now.sizes.calibrated = {{"top", top}, {"bottom", bottom}, {"weapons", weapons}};
    now.sizes.column_scales = now.sizes.band_column_scales = now.sizes.panel_scales = {weapons};
}

}

TEST_CASE("however large the player wants the controls, they do not pile up") {
    for (const auto& [canvas, kind] : {std::pair(Vec2(1440, 720), LayoutKind::BAND),
                                       {{1766, 720}, LayoutKind::BAND},
                                       {{1280, 800}, LayoutKind::SPLIT}})
        for (const Vec2 wish : {Vec2(1.6, 1.6), {2, 2}, {2, 0.75}, {0.75, 2}}) {
            Measures now = well_equipped(canvas, kind);
            ask_for(now, wish.x, wish.y, 1.5);
            CAPTURE(canvas.x);
            CAPTURE(wish.x);
            CAPTURE(wish.y);
            const Plan plan = plan_layout(now);
            CHECK(clashes(now, plan) == std::vector<std::string>{});
            CHECK(plan.top_scale <= wish.x);
            CHECK(plan.bottom_scale <= wish.y);
        }
}

TEST_CASE("whoever wants larger weapons on a phone does not get smaller ones") {
    double before = 0;
    for (const double wish : {1.0, 1.5, 1.8, 1.9, 2.0}) {
        Measures now = plain_measures({1440, 720}, LayoutKind::BAND);
        ask_for(now, 1.2, 1.2, wish);
        const double scale = plan_layout(now).weapons->scale;
        CHECK(scale >= before);
        before = scale;
    }
    CHECK(before >= 1.5);
}
