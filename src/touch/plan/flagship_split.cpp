// Changes a split layout for the flagship's larger window.
#include "touch/plan/plan_parts.h"
#include "touch/plan/split_layout.h"
#include "touch/room/free_places.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>
#include <utility>

namespace {
constexpr double SCALE_TOLERANCE = 0.001;   // zooms that differ by less are equal
constexpr double PAUSE_STEP = 4 * FIT_STEP; // px between the heights that are tried for PAUSE and CANCEL

/// The smallest y to which `pause` can move up without reaching a block above it. `flagship`: the enemy's window, which
/// is beside `pause` and never above it.
double min_pause_y(const Rect& pause, const std::vector<Rect>& blocks, const Rect& flagship) {
    double min_y = 0;
    for (const Rect& block : blocks) {
        const bool in_same_columns = block.end().x > pause.pos.x - SPLIT_GAP && block.pos.x < pause.end().x + SPLIT_GAP;
        const bool is_above = in_same_columns && block.end().y <= pause.pos.y;
        if (is_above && !(block == flagship)) min_y = std::max(min_y, block.end().y + SPLIT_GAP);
    }
    return min_y;
}

/// Replaces the usual window by the flagship's larger one, and moves the panels that it would cover to the left.
SplitLayout with_flagship(const Measures& measures, SplitLayout layout) {
    const Rect usual_art = layout.art;
    const Transform window = split_enemy_window(measures, usual_art);
    const Rect flagship = enemy_art(measures, window);
    const Vec2 to_left(flagship.pos.x - usual_art.pos.x, 0);
    const double panel_scale = layout.panel_scale;
    Rect power_column; // of the weapons: pieces that move must stay above it
    if (measures.weapons && layout.weapons)
        power_column = {*layout.weapons + measures.weapons->power_column.pos * panel_scale,
                        measures.weapons->power_column.size * panel_scale};
    /// How far a piece must move. Only pieces left of the usual window do.
    const auto shift_of = [&](const Rect& piece) {
        const bool is_newly_covered = piece.intersects(flagship) && piece.end().x <= usual_art.pos.x + 0.5;
        if (!is_newly_covered) return Vec2();
        const Rect moved = piece.moved(to_left);
        const double up = moved.intersects(power_column) ? power_column.pos.y - SPLIT_GAP - moved.end().y : 0;
        return to_left + Vec2(0, up);
    };
    for (Rect& block : layout.blocks) block = block == usual_art ? flagship : block.moved(shift_of(block));
    const auto move_panel = [&](const std::optional<PanelMeasures>& panel, std::optional<Vec2>& at) {
        if (panel && at) at = *at + shift_of({*at + panel->unit.pos * panel_scale, panel->unit.size * panel_scale});
    };
    move_panel(measures.weapons, layout.weapons);
    move_panel(measures.drones, layout.drones);
    layout.art = flagship;
    layout.enemy_scale = window.x.x;
    return layout;
}
}

/// Makes way for the flagship's larger window, and fits the player's ship into the space that is left.
SplitLayout beside_flagship(const Measures& measures, const std::vector<Rect>& hud, SplitLayout layout) {
    layout = with_flagship(measures, std::move(layout));
    const Rect flagship = layout.art;
    std::vector<Rect> obstacles = joined({hud, layout.blocks});
    for (Rect& obstacle : obstacles) obstacle = obstacle.grown(BUTTON_GAP);
    const double max_right = flagship.pos.x - SPLIT_GAP;
    const bool pause_is_free = std::none_of(obstacles.begin(), obstacles.end(),
                                            [&](const Rect& obstacle) { return obstacle.intersects(layout.pause); });
    if (layout.pause.end().x <= max_right && pause_is_free) { // PAUSE and CANCEL can stay
        layout.ship = fit_ship_left_of(flagship, measures, hud, layout);
        return layout;
    }
    // PAUSE and CANCEL must move left of the window. Of all heights there, choose the one that leaves the largest ship.
    Rect pause = layout.pause;
    pause.pos.x = std::min(pause.pos.x, max_right - pause.size.x);
    const double min_y = min_pause_y(pause, layout.blocks, flagship);
    SplitLayout best = layout;
    best.pause = {}; // empty until a place is found
    for (double y = pause.pos.y; y >= min_y - 0.01; y -= PAUSE_STEP) {
        const auto x = nearest(free_places({Rect({}, pause.size)}, y, obstacles, {0, pause.pos.x}), pause.pos.x);
        if (!x) continue;
        layout.pause = {rounded({*x, y}), pause.size};
        layout.ship = fit_ship_left_of(flagship, measures, hud, layout);
        if (best.pause.size.x == 0 || layout.zoom() > best.zoom() + SCALE_TOLERANCE) best = layout;
    }
    return best;
}
