#include "touch/touch_layout.h"

#include "combat/hazard_rule.h"
#include "core/format.h"
#include "core/numbers.h"
#include "game_screen/game_screen.h"
#include "hud/armament/drone_panel.h"
#include "hud/armament/weapon_panel.h"
#include "hud/hand/crew_control.h"
#include "hud/status/command_hud.h"
#include "hud/systems/systems_bar.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"
#include "touch/controls.h"
#include "touch/flagship_window.h"
#include "touch/free_places.h"
#include "touch/hud_blocks.h"

#include <algorithm>
#include <array>

namespace {
constexpr double STEP = 0.05; // by which sizes are lowered
constexpr double LEAST = 0.75;

Plan plan_once(const Measures& now) {
    switch (now.kind) {
    case LayoutKind::BAND: return band_plan(now);
    case LayoutKind::TALL: return tall_plan(now);
    case LayoutKind::SPLIT: return split_plan(now);
    case LayoutKind::PAN: return pan_plan(now);
    case LayoutKind::PHONE_PAN: return phone_pan_plan(now);
    }
    return {};
}

/// Nothing that stands beside the systems bar lies on it.
bool bar_is_free(const Measures& now, const Plan& plan) {
    constexpr std::array NEIGHBOURS{"crew", "weapons", "drones", "subsystems", "power toggle", "pause"};
    const std::vector<Control> all = controls(now, plan);
    for (const Control& system : all) {
        if (system.name != "systems") continue;
        for (const Control& other : all) {
            const bool neighbour = std::find(NEIGHBOURS.begin(), NEIGHBOURS.end(), other.name) != NEIGHBOURS.end();
            if (neighbour && other.at.intersects(system.at)) return false;
        }
    }
    return true;
}

/// The rooms of the player's ship.
std::vector<Rect> rooms_on_layer(const Measures& now, const Plan& plan) {
    const ShipFit ship = plan.ship.value_or(ShipFit{now.ship_place});
    std::vector<Rect> rooms;
    for (const Rect& room : now.ship.rooms) {
        const Rect turned(room.pos.y, -room.end().x, room.size.y, room.size.x);
        const Rect& seen = plan.ship && plan.ship_turned ? turned : room;
        rooms.emplace_back(ship.origin + seen.pos * ship.zoom, seen.size * ship.zoom);
    }
    return rooms;
}

/// Where the pause text covers nothing of what is taken, as near to its usual place as possible.
std::optional<Vec2> free_text_end(const Measures& now, const std::vector<Rect>& taken, double scale) {
    constexpr double GAP = 4;
    const Vec2 size = Vec2(now.pause_text, PAUSE_TEXT_HEIGHT) * scale, to_end(size.x / 2, size.y);
    const Vec2 usual = PAUSE_TEXT_END - to_end;
    std::optional<Vec2> best;
    for (double y = 0; y + size.y <= now.height; y += FIT_STEP)
        if (const auto x = nearest(free_places({{{}, size}}, y, taken, {GAP, now.canvas.x - GAP - size.x}), usual.x))
            if (const Vec2 at(*x, y); !best || distance(at, usual) < distance(*best, usual)) best = at;
    if (best) *best += to_end;
    return best;
}

/// What the pause is for is told where it covers no control, and no room if that is possible. It is larger where that
/// does not move it far.
Spot place_pause_text(const Measures& now, const Plan& plan) {
    constexpr double GAP = 4, FAR = 300;
    std::vector<Rect> taken = status_rects(now, plan.air_beside_supplies);
    for (const Control& control : controls(now, plan)) taken.push_back(control.at.grown(GAP));
    if (now.enemy) taken.push_back({plan.enemy_window * now.enemy_art.pos, now.enemy_art.size * plan.enemy_window.x.x});
    const auto spot = [](Vec2 end, double scale) { return Spot{whole_pixels(end - PAUSE_TEXT_END * scale), scale}; };

    const std::vector<Rect> with_rooms = joined(taken, rooms_on_layer(now, plan));
    const std::optional<Vec2> nearest_end = free_text_end(now, with_rooms, plan.top_scale);
    if (!nearest_end) return spot(free_text_end(now, taken, plan.top_scale).value_or(PAUSE_TEXT_END), plan.top_scale);
    for (const double larger : {1.5, 1.25}) {
        const double scale = plan.top_scale * larger;
        const std::optional<Vec2> end = free_text_end(now, with_rooms, scale);
        if (end && distance(*end, *nearest_end) <= FAR) return spot(*end, scale);
    }
    return spot(*nearest_end, plan.top_scale);
}

/// False when they are as small as they may be.
bool make_smaller(HudSizes& sizes) {
    if (sizes.bottom - STEP < LEAST) return false;
    sizes.bottom -= STEP;
    for (std::vector<double>* scales : {&sizes.column_scales, &sizes.band_column_scales, &sizes.panel_scales})
        for (double& scale : *scales) scale = std::max(scale - STEP, LEAST);
    return true;
}
}

std::string layout_signature(const GameScreen& screen) {
    const ShipState& ship = *screen.ship;
    const Vec2 canvas = screen.view_size();
    const HudSizes sizes = hud_sizes(canvas);
    std::string text = formatted("%gx%g %s %s %.3f", canvas.x, canvas.y, fold_layout(), phone_layout(), sizes.wanted);
    for (const auto& [group, scale] : sizes.calibrated) text += formatted(" %s=%.3f", group, scale);
    text += formatted("|%s %d", screen.systems_bar->plan().signature, ship.reactor_max);
    for (const auto& [id, system] : ship.systems) text += formatted(" %d", system->get_level());
    text += formatted("|%d %d %d", int(screen.crew_control->roster.size()), int(screen.weapon_panel->visible),
                      screen.drone_panel ? whole(screen.drone_panel->size().y) : 0);
    const HazardRule* hazard = screen.hazard();
    const auto dangers = hazard ? hazard->hud_effects() : std::array{0, 0};
    text += formatted("|%d %d %d", int(screen.command_hud->store_shown()), dangers[0], dangers[1]);
    const bool enemy = screen.has_enemy && !screen.victory_shown;
    return text + formatted("|%d %s", int(enemy), shows_flagship(screen) ? screen.enemy->blueprint.name : "");
}

Plan plan_layout(Measures now) {
    const Plan wanted = plan_once(now);
    Plan plan = wanted;
    while (!bar_is_free(now, plan)) {
        if (!make_smaller(now.sizes)) {
            plan = wanted;
            break;
        }
        plan = plan_once(now);
    }
    if (!plan.scene) plan.pause_text = place_pause_text(now, plan);
    return plan;
}
