#include "touch/plan/plan_parts.h"

#include "hud/status/command_hud.h"
#include "kit/hud_layout.h"
#include "touch/measure/touch_enemy_window.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>

namespace {
constexpr double GAP = 2;
}

Plan begin_plan(const Measures& measures, const Transform& enemy_window) {
    Plan plan;
    plan.enemy_window = enemy_window;
    plan.top_scale = measures.sizes.top;
    plan.bottom_scale = measures.sizes.bottom;
    const std::vector<Rect> buttons = corner_buttons(measures, enemy_window);
    const auto first_door = buttons.begin() + 2; // the first two are for crew stations
    plan.stations.assign(buttons.begin(), first_door);
    plan.doors.assign(first_door, buttons.end());
    return plan;
}

void place_top_warnings(Plan& plan, const Measures& measures, double column_left) {
    plan.hazard = hazard_at_top(measures, column_left);
    plan.engines_warning_shift = engines_warning_shift(measures, column_left, hazard_rect(measures, plan.hazard));
}

void place_subsystems(Plan& plan, const Measures& measures, Vec2 at) {
    if (!measures.subsystems) return;
    const double scale = measures.sizes.bottom;
    plan.subsystems = Spot{at, scale};
    plan.power_toggle = power_toggle_beside({at, measures.subsystems->bounds.size * scale}, scale);
}

std::vector<Rect> subsystem_blocks(const Measures& measures, Vec2 at) {
    if (!measures.subsystems) return {};
    const Rect place(at, measures.subsystems->bounds.size * measures.sizes.bottom);
    return {place, power_toggle_rect(power_toggle_beside(place, measures.sizes.bottom))};
}

Rect enemy_art(const Measures& measures, const Transform& enemy_window) {
    return {enemy_window * measures.enemy_art.pos, measures.enemy_art.size * enemy_window.x.x};
}

/// Tries the usual window first, then the same size in the lower right corner, then smaller and smaller sizes there.
Transform fitting_window(const Measures& measures, const std::function<bool(const Rect& art)>& is_clear) {
    constexpr double STEP = 1.0 / 16, SMALLEST = 0.5; // scales
    const Vec2 corner(measures.canvas.x, measures.height);
    Transform window = measures.enemy_window;
    const double usual_scale = TouchEnemyWindow::place(measures.canvas).x.x;
    for (double scale = usual_scale; scale > SMALLEST; scale -= STEP) {
        if (is_clear(enemy_art(measures, window))) return window;
        window = TouchEnemyWindow::with_art_at(rounded(corner - TouchEnemyWindow::ART.size * scale), scale);
        if (measures.large_flagship) window = TouchEnemyWindow::for_flagship(window);
    }
    return measures.enemy_window; // no scale is small enough: keep the usual place
}

bool clear_of_top_buttons(const Measures& measures, const Rect& art) {
    for (const Rect& button :
         {in_top_hud(measures, HudLayout::VARN_HIT), in_top_hud(measures, HudLayout::SHIP_HIT), menu_rect(measures)})
        if (art.intersects(button.grown(GAP))) return false;
    return true;
}

bool right_of_top_buttons(const Measures& measures, double left) {
    return left >= CommandHud::TOP_BUTTONS.end().x && left >= menu_rect(measures).end().x + GAP;
}

double top_below_buttons(const Measures& measures, Span columns) {
    const double top = std::max(CommandHud::TOP_BUTTONS.end().y, in_top_hud(measures, measures.menu).end().y + GAP);
    const Rect store = store_rect(measures);
    const bool store_is_above = store.size.x > 0 && store.pos.x < columns.to && store.end().x > columns.from;
    return store_is_above ? std::max(top, store.end().y + GAP) : top;
}
