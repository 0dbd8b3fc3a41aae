// The split layout for the most common size of unfolded screens, with fixed places.
#include "touch/measure/touch_enemy_window.h"
#include "touch/plan/plan_parts.h"
#include "touch/plan/split_layout.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>
#include <cmath>

namespace {
// This layout is used only for canvases and scales like these.
constexpr Vec2 CANVAS{1280, 1099};
constexpr double HEIGHT_TOLERANCE = 8; // px
constexpr double HUD_SCALE = 1.5;

constexpr double ENEMY_SCALE = 21.0 / 16;
constexpr double GAP = 2;

// Positions relative to the top right corner of the canvas. `..._AREA`: what the player's ship must avoid.
constexpr Vec2 ENEMY{-509, 249};
constexpr Vec2 SUBSYSTEMS{-1510, -633.25}; // corner of the scaled 1280x720 frame with the subsystems
constexpr Rect SUBSYSTEMS_AREA{-262, 118, 262, 125};
constexpr Vec2 DRONES{-667, 249};
constexpr Rect DRONES_AREA{-667, 249, 152, 228};
// Relative to the lower right corner.
constexpr Vec2 WEAPONS{-628, -138};
constexpr Rect WEAPONS_AREA{-652, -156, 652, 156};
// Relative to the lower left corner.
constexpr Vec2 PAUSE{548, -158}; // the lower left corner of PAUSE and CANCEL

bool is_expected(double scale) { return std::abs(scale - HUD_SCALE) <= 0.01; }

/// True if the fixed places suit this canvas and these scales, and the systems bar is short enough for PAUSE beside it.
bool has_fixed_places(const Measures& measures) {
    const HudSizes& sizes = measures.sizes;
    const bool scales_match = is_expected(sizes.top) && is_expected(sizes.bottom) && sizes.panel_scales.size() == 1 &&
                              is_expected(sizes.panel_scales.front());
    const Vec2 difference = measures.canvas - CANVAS;
    const bool canvas_matches = std::abs(difference.x) < 1 && std::abs(difference.y) <= HEIGHT_TOLERANCE;
    const bool pause_fits = measures.bar_right * sizes.bottom + GAP <= PAUSE.x;
    return scales_match && canvas_matches && pause_fits;
}
}

/// Puts every piece in its fixed place, and fits the player's ship into the space that is left.
std::optional<SplitLayout> fixed_split(const Measures& measures, const std::vector<Rect>& hud) {
    if (!has_fixed_places(measures)) return std::nullopt;
    const Vec2 top_right(measures.canvas.x, 0), lower_left(0, measures.height);
    const Vec2 lower_right(measures.canvas.x, measures.height);
    SplitLayout layout{.name = "fixed", .enemy_scale = ENEMY_SCALE, .panel_scale = HUD_SCALE};
    layout.art = {top_right + ENEMY, TouchEnemyWindow::ART.size * ENEMY_SCALE};
    if (measures.weapons) layout.weapons = lower_right + WEAPONS;
    if (measures.drones) layout.drones = top_right + DRONES;

    const Rect subsystems = SUBSYSTEMS_AREA.moved(top_right);
    const Rect store = store_rect(measures);
    const bool store_is_above = store.size.x > 0 && store.end().x > subsystems.pos.x;
    Vec2 down; // how far the store button pushes the subsystems down
    if (store_is_above) down.y = std::max(0.0, store.end().y + GAP - subsystems.pos.y);
    if (measures.subsystems) // `SUBSYSTEMS` is the corner of the frame to which `bounds` is relative
        layout.subsystems = rounded(top_right + SUBSYSTEMS + down +
                                    measures.subsystems->bounds.pos * (measures.sizes.bottom * SUBSYSTEM_RATIO));
    layout.blocks = {subsystems.moved(down), WEAPONS_AREA.moved(lower_right), DRONES_AREA.moved(top_right),
                     enemy_obstacle(measures, layout.art)};

    const Vec2 buttons = rounded(pause_stack_size(measures));
    layout.pause = {lower_left + PAUSE - Vec2(0, buttons.y), buttons};
    layout.ship = fit_ship_left_of(layout.art, measures, hud, layout);
    return layout;
}
