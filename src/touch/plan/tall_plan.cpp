// Layout for tall canvases with the HUD at the edges: weapons and drones are above the enemy's window, systems at the
// bottom.
#include "core/format.h"
#include "hud/status/command_hud.h"
#include "touch/plan/armament_column.h"
#include "touch/plan/plan_parts.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>
#include <limits>

namespace {
constexpr double GAP = 6;
constexpr double SUBSYSTEM_BOTTOM = 14; // px below the subsystems

/// Places the weapon and drone panels in the upper right corner, at the largest scale at which they end above `bottom`.
/// If they do not fit at any scale, they have scale 1 and reach below `bottom`.
ArmamentColumn panels_above(const Measures& measures, double bottom) {
    using Arrange = ArmamentColumn (*)(const Measures&, double scale, double right, double top);
    const double right = measures.canvas.x;
    const auto in_corner = [&](Arrange arrange, double scale) {
        const double left = arrange(measures, scale, right, 0).bounds.pos.x;
        const double top = right_of_top_buttons(measures, left) ? 0 : top_below_buttons(measures, {left, right});
        return arrange(measures, scale, right, top);
    };
    const bool both = measures.weapons && measures.drones;
    for (const double scale : measures.sizes.column_scales)
        for (const Arrange arrange : {stacked_panels, side_by_side_panels}) {
            if (arrange == side_by_side_panels && !both) continue;
            ArmamentColumn panels = in_corner(arrange, scale);
            if (panels.bounds.end().y <= bottom) return panels;
        }
    return in_corner(both ? side_by_side_panels : stacked_panels, 1);
}
}

Plan tall_plan(const Measures& original) {
    Measures measures = original; // but with the enemy's window shrunk if it would leave no space for the panels
    measures.enemy_window = fitting_window(original, [&](const Rect& art) {
        const double bottom = art.pos.y - GAP;
        return clear_of_top_buttons(original, art) && panels_above(original, bottom).bounds.end().y <= bottom;
    });
    const Rect art = enemy_art(measures, measures.enemy_window);
    const Rect corner = corner_buttons_bounds(measures, measures.enemy_window);
    const Vec2 subsystems_size =
        measures.subsystems ? measures.subsystems->bounds.size * measures.sizes.bottom : Vec2();
    const Vec2 subsystems =
        rounded({art.pos.x - subsystems_size.x, measures.height - subsystems_size.y - SUBSYSTEM_BOTTOM});
    /// Without an enemy, the panels may reach down to the subsystems and the buttons in the corner.
    const auto panels_with = [&](bool enemy) {
        const double free_bottom = std::min(measures.subsystems ? subsystems.y : measures.height, corner.pos.y);
        return panels_above(measures, (enemy ? art.pos.y : free_bottom) - GAP);
    };

    Plan plan = begin_plan(measures, measures.enemy_window);
    const ArmamentColumn panels = panels_with(measures.enemy);
    plan.weapons = panels.weapons;
    plan.drones = panels.drones;
    place_subsystems(plan, measures, subsystems);
    place_top_warnings(plan, measures, panels.bounds.pos.x);
    std::vector<Rect> hud = hud_rects(measures);
    if (plan.hazard) hud.push_back(hazard_rect(measures, plan.hazard));

    struct PauseAndShip {
        Rect pause;
        std::optional<ShipFit> ship;
    };
    /// The places that are left for PAUSE and the player's ship, with or without an enemy's window. In a fight, the
    /// hull may be cut off so that the rooms are larger.
    const auto fit_with = [&](bool enemy, double max_zoom) {
        FreeSpace space{
            .right = measures.canvas.x, .height = measures.height, .max_zoom = max_zoom, .whole_hull = !enemy};
        space.blocks = joined({panels_with(enemy).blocks, subsystem_blocks(measures, subsystems)});
        space.blocks.push_back(enemy ? art : corner);
        const Rect pause = place_pause_row(measures, hud, space.blocks, enemy ? art.pos.x : measures.canvas.x);
        space.hud = joined({hud, {pause}});
        return PauseAndShip{pause, fit_ship(measures.ship, space)};
    };
    double max_zoom = std::numeric_limits<double>::infinity();
    if (!measures.enemy) {
        // When a fight ends, the ship may grow by one zoom step at most: a larger jump would look odd.
        if (const std::optional<ShipFit> in_fight = fit_with(/*enemy=*/true, max_zoom).ship) {
            max_zoom = next_larger_zoom(in_fight->zoom);
            plan.notes.push_back(
                formatted("no enemy; in combat the ship would be ×%.3f -> cap ×%.3f", in_fight->zoom, max_zoom));
        }
    }
    const PauseAndShip fitted = fit_with(measures.enemy, max_zoom);
    plan.pause = fitted.pause;
    plan.ship = fitted.ship;
    const bool side_by_side = plan.weapons && plan.drones && plan.weapons->at.y == plan.drones->at.y;
    plan.notes.push_back(
        formatted("column %s, top %.0f", side_by_side ? "side by side" : "stacked", panels.bounds.pos.y));
    return plan;
}
