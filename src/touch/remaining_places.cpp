#include "touch/remaining_places.h"

#include "touch/controls.h"
#include "touch/free_places.h"
#include "touch/hud_blocks.h"
#include "touch/plan_parts.h"

namespace {
constexpr double GAP = 4;

/// The rooms of the player's ship.
std::vector<Rect> own_rooms(const Measures& now, const Plan& plan) {
    const ShipFit ship = plan.ship.value_or(ShipFit{now.ship_place});
    std::vector<Rect> rooms;
    for (const Rect& room : now.ship.rooms) {
        const Rect turned(room.pos.y, -room.end().x, room.size.y, room.size.x);
        const Rect& seen = plan.ship && plan.ship_turned ? turned : room;
        rooms.emplace_back(ship.origin + seen.pos * ship.zoom, seen.size * ship.zoom);
    }
    return rooms;
}

/// All that is read or worked there, but the buttons for stations and doors.
std::vector<Rect> hud_around_squares(const Measures& now, Plan plan) {
    plan.stations.clear();
    plan.doors.clear();
    std::vector<Rect> taken = status_rects(now);
    for (const Control& control : controls(now, plan)) taken.push_back(control.at.grown(GAP));
    return taken;
}

/// The middle of its lower edge, as near to its usual place as possible.
std::optional<Vec2> free_text_end(const Measures& now, const std::vector<Rect>& taken, double scale) {
    const Vec2 size = Vec2(now.pause_text, PAUSE_TEXT_HEIGHT) * scale, to_end(size.x / 2, size.y);
    const Rect room(GAP, 0, now.canvas.x - 2 * GAP, now.height);
    const std::optional<Vec2> at = nearest_place({{{}, size}}, room, taken, PAUSE_TEXT_END - to_end);
    return at ? std::optional(*at + to_end) : std::nullopt;
}

}

void place_pause_text(const Measures& now, Plan& plan) {
    constexpr double FAR = 300;
    std::vector<Rect> taken = joined({hud_around_squares(now, plan), plan.stations, plan.doors});
    if (now.enemy) taken.push_back(enemy_art(now, plan.enemy_window));
    const auto put = [&plan](Vec2 end, double scale) {
        plan.pause_text = {whole_pixels(end - PAUSE_TEXT_END * scale), scale};
    };

    const std::vector<Rect> with_rooms = joined({taken, own_rooms(now, plan)});
    const std::optional<Vec2> nearest_end = free_text_end(now, with_rooms, plan.top_scale);
    if (!nearest_end) return put(free_text_end(now, taken, plan.top_scale).value_or(PAUSE_TEXT_END), plan.top_scale);
    for (const double larger : {1.5, 1.25}) {
        const double scale = plan.top_scale * larger;
        const std::optional<Vec2> end = free_text_end(now, with_rooms, scale);
        if (end && distance(*end, *nearest_end) <= FAR) return put(*end, scale);
    }
    put(*nearest_end, plan.top_scale);
}
