#include "eyes.h"

#include "battle/space.h"
#include "control_list.h"
#include "core/random.h"
#include "hud/pause_overlay.h"
#include "run_screens/confirm_window.h"
#include "run_screens/end_box.h"
#include "run_screens/event_box.h"
#include "run_screens/pause_menu_view.h"
#include "run_screens/run_end_box.h"
#include "run_screens/sector_map_view.h"
#include "run_screens/ship_screen.h"
#include "run_screens/star_map_view.h"
#include "run_screens/store_view.h"

#include <algorithm>

// From top to bottom.
std::string Eyes::window() const {
    if (shown<PauseMenuView>()) return shown<ConfirmWindow>() ? "pause menu: question" : "pause menu";
    if (shown<RunEndBox>()) return "end of the run";
    if (shown<EndBox>()) return "end of the battle";
    if (shown<ConfirmWindow>()) return "question";
    if (shown<EventBox>()) return "event";
    if (shown<StoreView>()) return "store";
    if (shown<ShipScreen>()) return "ship screen";
    if (shown<SectorMapView>()) return "sector map";
    return shown<StarMapView>() ? "star map" : "";
}

std::vector<Control> Eyes::controls() const {
    ControlList list(rng_);
    if (const auto* question = shown<ConfirmWindow>())
        list.add(*question);
    else if (const auto* menu = shown<PauseMenuView>())
        list.add_buttons("pause menu", *menu, menu->buttons());
    else if (const auto* end = shown<RunEndBox>())
        list.add_buttons("end of the run", *end, end->buttons());
    else if (shown<EndBox>())
        list.found.push_back({"end of the battle", tree_.canvas_size() / 2});
    else if (const auto* event = shown<EventBox>())
        list.add(*event);
    else if (const auto* store = shown<StoreView>())
        list.add(*store);
    else if (const auto* ship = shown<ShipScreen>())
        list.add(*ship);
    else if (const auto* sectors = shown<SectorMapView>())
        list.add(*sectors);
    else if (const auto* map = shown<StarMapView>())
        list.add(*map);
    else
        for (const Node* node : tree_.nodes())
            if (node->shown()) list.add_hud(*node);
    return std::move(list.found);
}

bool Eyes::paused() const {
    auto* sign = shown<PauseOverlay>();
    if (!sign) return false;
    Canvas scratch;
    sign->draw(scratch);
    return !scratch.items().empty();
}

bool Eyes::jumping() const {
    const auto* ours = shown<Space>();
    return ours && !(ours->scale == Vec2(1, 1));
}

std::optional<Vec2> Eyes::spot_on(Side side) const {
    std::vector<const Space*> ships;
    for (const Node* node : tree_.nodes())
        if (const auto* ship = dynamic_cast<const Space*>(node); ship && ship->shown()) ships.push_back(ship);
    const size_t wanted = side == Side::OURS ? 0 : 1; // the enemy's view is made last
    if (ships.size() <= wanted) return std::nullopt;
    const Space& ship = *ships[wanted];
    return ship.canvas_transform() * (ship.size() * Vec2(rng_.real(0.1, 0.9), rng_.real(0.1, 0.9)));
}

std::vector<DrawItem> Eyes::ships() const {
    std::vector<DrawItem> drawn;
    for (Node* node : tree_.nodes())
        if (auto* ship = dynamic_cast<Space*>(node); ship && ship->shown()) {
            const std::vector<DrawItem>& items = ship->picture().items();
            drawn.insert(drawn.end(), items.begin(), items.end());
        }
    return drawn;
}
