#include "touch/place/window_fitting.h"

#include "game_screen/game_screen.h"
#include "hud/status/ship_status_hud.h"
#include "hud/tooltips/tooltip_service.h"
#include "kit/hud_layout.h"
#include "kit/window_scale.h"
#include "profile/game_options.h"
#include "run/run_state.h"
#include "run_screens/event_box.h"
#include "run_screens/map/sector_map_view.h"
#include "run_screens/map/star_map_view.h"
#include "run_screens/pause_menu_view.h"
#include "run_screens/run_end_box.h"
#include "run_screens/ship/ship_screen.h"
#include "run_screens/store/store_view.h"
#include "run_screens/window_places.h"
#include "title/options/mod_options_window.h"
#include "title/options/options_window.h"
#include "title/records/stats_view.h"
#include "touch/measure/layout_kind.h"

namespace {
struct Fitting {
    Widget* window;
    Rect group;                        // that must be seen; empty: the whole frame, unscaled
    std::optional<double> anchor = {}; // x that stays in the middle
    double wanted = 0;                 // scale
    bool column = false;               // something is explained beside it
};

/// From back to front.
std::vector<Fitting> windows_of(const GameScreen& screen) {
    std::vector<Fitting> all;
    if (screen.run) {
        const SectorMapView& sectors = *screen.sector_map_view;
        all = {{screen.event_box, screen.event_box->touch_group()},
               {screen.star_map_view, screen.star_map_view->touch_group(), StarMapView::TOUCH_ANCHOR_X},
               {screen.sector_map_view, sectors.touch_group(), SectorMapView::TOUCH_ANCHOR_X,
                sectors.touch_scale(screen.view_size())},
               {screen.store_view, screen.store_view->touch_group(), WindowPlaces::MIDDLE_X, 0, true},
               {screen.ship_screen, screen.ship_screen->touch_group(), WindowPlaces::MIDDLE_X, 0, true},
               {screen.run_end_box, screen.run_end_box->touch_group()},
               {screen.records, {}}};
    }
    all.push_back({screen.pause_menu, screen.pause_menu->touch_group()});
    all.push_back({screen.game_options_window, OptionsWindow::touch_group()});
    all.push_back({screen.mod_options, screen.mod_options->touch_group()});
    return all;
}

// What the player has is read while it is spent. Here end its digits, in pixels of the ship's status.
constexpr Vec2 SCRAP_END = HudLayout::SCRAP_TEXT + Vec2(9, 23);
constexpr Vec2 SUPPLIES_END = HudLayout::DRONES_TEXT + Vec2(9, 23);
constexpr Vec2 FUEL_END = HudLayout::FUEL_TEXT + Vec2(13, 23);

Vec2 on_canvas(const GameScreen& screen, Vec2 in_status) { return screen.ship_status->canvas_transform() * in_status; }

/// Grown upward, so that the part below `top` gets only what the canvas has below `free`.
Rect with_room_above(const Rect& group, double top, double free, double view_height) {
    const double part = group.end().y - top, room = view_height - WindowScale::MARGIN - free;
    const double height = std::max(part / room * (view_height - 2 * WindowScale::MARGIN), group.size.y);
    return {group.pos.x, group.end().y - height, group.size.x, height};
}

/// Below the player's scrap. In the store also below the supplies, unless they lie beside it.
double fit_with_column(const GameScreen& screen, const Fitting& now) {
    constexpr double SPARE = 10; // px below the buttons
    Widget& window = *now.window;
    const auto fit_group = [&](const Rect& group) {
        return WindowScale::apply_side(window, group, now.anchor, WindowPlaces::INFO_COLUMN);
    };
    const auto corner = [&window] { return window.canvas_transform() * WindowPlaces::ORIGIN; };
    double scale = fit_group(now.group);
    double free = on_canvas(screen, SCRAP_END).y;
    const bool sells_supplies = &window == screen.store_view && screen.run->store_tab == 0;
    if (const Vec2 supplies = on_canvas(screen, SUPPLIES_END); sells_supplies && corner().x < supplies.x) {
        free = supplies.y;
        scale = fit_group(with_room_above(now.group, WindowPlaces::ORIGIN.y, free - SPARE, window.view_size().y));
    }
    window.position.y += std::clamp(std::ceil(free - corner().y), 0.0, SPARE);
    return scale;
}

/// Tall screens have room for the map to the right of the fuel.
double fit_star_map(const GameScreen& screen, const Fitting& now) {
    Widget& window = *now.window;
    const double left = on_canvas(screen, FUEL_END).x, right = window.view_size().x - WindowScale::MARGIN;
    const double most = (right - left) / now.group.size.x;
    const double scale = std::min(WindowScale::apply(window, now.group, now.anchor), most);
    WindowScale::place(window, now.group, scale, now.anchor);
    window.position.x += std::max(std::ceil(left - (window.canvas_transform() * now.group.pos).x), 0.0);
    return scale;
}

double fit(const GameScreen& screen, const Fitting& now) {
    Widget& window = *now.window;
    if (now.group.size == Vec2()) {
        WindowScale::reset(window, HudLayout::frame_offset(window));
        return 1;
    }
    if (now.column) return fit_with_column(screen, now);
    if (&window == screen.star_map_view && GameOptions::is_tall(window.view_size())) return fit_star_map(screen, now);
    return WindowScale::apply(window, now.group, now.anchor, now.wanted);
}
}

void fit_windows(GameScreen& screen) {
    if (screen.run) {
        const bool tall = GameOptions::is_tall(screen.view_size());
        screen.star_map_view->touch_below = screen.sector_map_view->touch_below = tall;
    }
    double topmost = 1;
    for (const Fitting& window : windows_of(screen)) {
        if (const double scale = fit(screen, window); window.window->visible) topmost = scale;
    }
    tooltips().window_scale = topmost;
}
