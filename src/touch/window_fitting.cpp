#include "touch/window_fitting.h"

#include "game_screen/game_screen.h"
#include "hud/status/ship_status_hud.h"
#include "hud/tooltips/tooltip_service.h"
#include "kit/hud_layout.h"
#include "kit/window_scale.h"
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
#include "touch/layout_kind.h"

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

double fit(const Fitting& now) {
    Widget& window = *now.window;
    if (now.group.size == Vec2()) {
        WindowScale::reset(window, HudLayout::frame_offset(window));
        return 1;
    }
    if (now.column) return WindowScale::apply_side(window, now.group, now.anchor, WindowPlaces::INFO_COLUMN);
    return WindowScale::apply(window, now.group, now.anchor, now.wanted);
}

/// Windows in which scrap is spent leave the player's to be read: below their buttons there is some room.
void uncover_scrap(const GameScreen& screen, Widget& window) {
    constexpr double DIGITS = 23, ROOM = 10; // px
    const Vec2 scrap = screen.ship_status->canvas_transform() * (HudLayout::SCRAP_TEXT + Vec2(0, DIGITS));
    const double tabs = (window.canvas_transform() * WindowPlaces::ORIGIN).y;
    window.position.y += std::clamp(std::ceil(scrap.y - tabs), 0.0, ROOM);
}
}

void fit_windows(GameScreen& screen) {
    if (screen.run) {
        const bool tall = is_tall(screen.view_size());
        screen.star_map_view->touch_below = screen.sector_map_view->touch_below = tall;
    }
    double topmost = 1;
    for (const Fitting& window : windows_of(screen)) {
        if (const double scale = fit(window); window.window->visible) topmost = scale;
        if (window.column) uncover_scrap(screen, *window.window);
    }
    tooltips().window_scale = topmost;
}
