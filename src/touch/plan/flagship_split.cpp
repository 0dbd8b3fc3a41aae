#include "touch/plan/plan_parts.h"
#include "touch/plan/split_layout.h"
#include "touch/room/free_places.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>
#include <utility>

namespace {
constexpr double SAME = 0.001;              // between zooms
constexpr double PAUSE_STEP = 4 * FIT_STEP; // px

/// How high the buttons may go below what stands above them.
double highest_pause(const Rect& pause, const std::vector<Rect>& blocks, const Rect& flagship) {
    double top = 0;
    for (const Rect& block : blocks) {
        const bool above = block.end().x > pause.pos.x - SPLIT_GAP && block.pos.x < pause.end().x + SPLIT_GAP &&
                           block.end().y <= pause.pos.y;
        if (above && !(block == flagship)) top = std::max(top, block.end().y + SPLIT_GAP);
    }
    return top;
}

/// The flagship in its larger window. What stood left of the usual one makes room.
SplitLayout with_flagship(const Measures& now, SplitLayout layout) {
    const Rect usual = layout.art;
    const Transform window = split_window(now, usual);
    const Rect flagship = enemy_art(now, window);
    const Vec2 aside(flagship.pos.x - usual.pos.x, 0);
    const double panel_scale = layout.panel_scale;
    Rect column; // of the weapons: what moves aside stays above it
    if (now.weapons && layout.weapons)
        column = {*layout.weapons + now.weapons->power_column.pos * panel_scale,
                  now.weapons->power_column.size * panel_scale};
    const auto way_of = [&](const Rect& piece) {
        const bool stood_beside = piece.intersects(flagship) && piece.end().x <= usual.pos.x + 0.5;
        if (!stood_beside) return Vec2();
        const Rect place = piece.moved(aside);
        return place.intersects(column) ? aside + Vec2(0, column.pos.y - SPLIT_GAP - place.end().y) : aside;
    };
    for (Rect& block : layout.blocks) block = block == usual ? flagship : block.moved(way_of(block));
    const auto make_room = [&](const std::optional<PanelMeasures>& panel, std::optional<Vec2>& at) {
        if (panel && at) at = *at + way_of({*at + panel->unit.pos * panel_scale, panel->unit.size * panel_scale});
    };
    make_room(now.weapons, layout.weapons);
    make_room(now.drones, layout.drones);
    layout.art = flagship;
    layout.enemy_scale = window.x.x;
    return layout;
}
}

SplitLayout beside_flagship(const Measures& now, const std::vector<Rect>& hud, SplitLayout layout) {
    layout = with_flagship(now, std::move(layout));
    const Rect flagship = layout.art;
    std::vector<Rect> obstacles = joined({hud, layout.blocks});
    for (Rect& each : obstacles) each = each.grown(BUTTON_GAP);
    const auto is_free = [&](const Rect& place) {
        return std::none_of(obstacles.begin(), obstacles.end(),
                            [&](const Rect& each) { return each.intersects(place); });
    };
    const double limit = flagship.pos.x - SPLIT_GAP;
    if (layout.pause.end().x <= limit && is_free(layout.pause)) {
        layout.ship = fit_left_of(flagship, now, hud, layout);
        return layout;
    }
    // The buttons stand left of the window too, and of what made room for it, as high as it serves the ship.
    Rect pause = layout.pause;
    pause.pos.x = std::min(pause.pos.x, limit - pause.size.x);
    const double highest = highest_pause(pause, layout.blocks, flagship);
    SplitLayout best = layout;
    best.pause = {};
    for (double y = pause.pos.y; y >= highest - 0.01; y -= PAUSE_STEP) {
        const auto x = nearest(free_places({Rect({}, pause.size)}, y, obstacles, {0, pause.pos.x}), pause.pos.x);
        if (!x) continue;
        layout.pause = {rounded({*x, y}), pause.size};
        layout.ship = fit_left_of(flagship, now, hud, layout);
        if (best.pause.size.x == 0 || layout.zoom() > best.zoom() + SAME) best = layout;
    }
    return best;
}
