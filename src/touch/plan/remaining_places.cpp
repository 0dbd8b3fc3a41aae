#include "touch/plan/remaining_places.h"

#include "kit/hud_layout.h"
#include "title/developer_bar.h"
#include "touch/plan/plan_parts.h"
#include "touch/room/controls.h"
#include "touch/room/free_places.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>

namespace {
constexpr double GAP = 4;

/// The rooms of the player's ship, where the plan places them.
std::vector<Rect> player_rooms(const Measures& measures, const Plan& plan) {
    const ShipFit ship = plan.ship.value_or(ShipFit{measures.ship_place}); // by default in its usual place
    std::vector<Rect> rooms;
    for (const Rect& room : measures.ship.rooms) {
        const Rect turned(room.pos.y, -room.end().x, room.size.y, room.size.x); // as an upright ship is drawn
        const Rect& drawn = plan.ship && plan.ship_turned ? turned : room;
        rooms.emplace_back(ship.origin + drawn.pos * ship.zoom, drawn.size * ship.zoom);
    }
    return rooms;
}

bool covers_any(const Rect& piece, const std::vector<Rect>& others) {
    return std::any_of(others.begin(), others.end(), [&](const Rect& other) { return other.intersects(piece); });
}

/// The areas of the whole HUD, except the buttons for stations and doors.
std::vector<Rect> hud_without_square_buttons(const Measures& measures, Plan plan) {
    plan.stations.clear();
    plan.doors.clear();
    std::vector<Rect> taken = status_rects(measures);
    for (const Control& control : controls(measures, plan)) taken.push_back(control.at.grown(GAP));
    return taken;
}

/// The free place for the pause text that is nearest to its usual one, as the middle of the text's lower edge. Empty if
/// there is none.
std::optional<Vec2> free_text_end(const Measures& measures, const std::vector<Rect>& taken, double scale) {
    const Vec2 size = Vec2(measures.pause_text, PAUSE_TEXT_HEIGHT) * scale, to_end(size.x / 2, size.y);
    const Rect bounds(GAP, 0, measures.canvas.x - 2 * GAP, measures.height);
    const std::optional<Vec2> corner = nearest_place({{{}, size}}, bounds, taken, PAUSE_TEXT_END - to_end);
    if (!corner) return std::nullopt;
    return *corner + to_end;
}

/// Converts parts of the enemy's window from the 1280x720 frame to where the plan places them.
std::vector<Rect> in_window(const Plan& plan, const std::vector<Rect>& on_frame) {
    std::vector<Rect> placed;
    for (const Rect& part : on_frame)
        placed.emplace_back(plan.enemy_window * part.pos, part.size * plan.enemy_window.x.x);
    return placed;
}
}

/// Moves the buttons for stations and doors out of the corner of the enemy's window if they cover a room there.
void uncover_enemy_rooms(const Measures& measures, Plan& plan) {
    const std::vector<Rect> enemy_rooms = in_window(plan, measures.enemy_rooms);
    std::vector<Rect> buttons = joined({plan.stations, plan.doors});
    const auto covers_room = [&](const Rect& button) { return covers_any(button, enemy_rooms); };
    if (std::none_of(buttons.begin(), buttons.end(), covers_room)) return;

    const Vec2 usual = corner_buttons_bounds(measures, plan.enemy_window).pos;
    for (Rect& button : buttons) button = button.moved(-usual); // `nearest_place` expects them to begin at (0, 0)
    const std::vector<Rect> taken = joined({hud_without_square_buttons(measures, plan), player_rooms(measures, plan)});
    const Rect window = enemy_art(measures, plan.enemy_window);
    const std::vector<Rect> taken_in_window =
        joined({taken, enemy_rooms, in_window(plan, {measures.enemy_systems, measures.enemy_status})});
    std::optional<Vec2> place = nearest_place(buttons, window.grown(-GAP), taken_in_window, usual);
    if (!place) { // the window has no free place: look outside
        const Rect canvas({}, {measures.canvas.x, measures.height});
        place = nearest_place(buttons, canvas, joined({taken, {window.grown(GAP)}}), usual);
    }
    if (!place) return;
    for (std::vector<Rect>* group : {&plan.stations, &plan.doors})
        for (Rect& button : *group) button = button.moved(rounded(*place - usual));
}

/// The text is enlarged if there is space for that near the best place.
void place_pause_text(const Measures& measures, Plan& plan) {
    constexpr double MAX_DISTANCE = 300; // px by which an enlarged text may be away from the best place
    std::vector<Rect> taken = joined({hud_without_square_buttons(measures, plan), plan.stations, plan.doors});
    if (measures.enemy) taken.push_back(enemy_art(measures, plan.enemy_window));
    const auto place = [&plan](Vec2 end, double scale) {
        plan.pause_text = {rounded(end - PAUSE_TEXT_END * scale), scale};
    };

    const std::vector<Rect> with_rooms = joined({taken, player_rooms(measures, plan)});
    const std::optional<Vec2> nearest_end = free_text_end(measures, with_rooms, plan.top_scale);
    if (!nearest_end) { // the text has to cover rooms or, if there is no such place either, controls
        const Vec2 end = free_text_end(measures, taken, plan.top_scale).value_or(PAUSE_TEXT_END);
        return place(end, plan.top_scale);
    }
    for (const double larger : {1.5, 1.25}) {
        const double scale = plan.top_scale * larger;
        const std::optional<Vec2> end = free_text_end(measures, with_rooms, scale);
        if (end && distance(*end, *nearest_end) <= MAX_DISTANCE) return place(*end, scale);
    }
    place(*nearest_end, plan.top_scale);
}

void place_debug_button(const Measures& measures, Plan& plan) {
    constexpr Rect USUAL = DeveloperBar::OPENER_AREA;
    const std::vector<Rect> taken = joined({hud_without_square_buttons(measures, plan), plan.stations, plan.doors,
                                            player_rooms(measures, plan), in_window(plan, measures.enemy_rooms)});
    const Rect bounds(0, USUAL.pos.y, measures.canvas.x, measures.height - USUAL.pos.y);
    const Vec2 wanted(measures.canvas.x - (HudLayout::FRAME.x - USUAL.pos.x), USUAL.pos.y); // in the upper right corner
    plan.debug = nearest_place({{{}, USUAL.size}}, bounds, taken, wanted);
}
