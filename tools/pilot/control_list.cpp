#include "control_list.h"

#include "core/random.h"
#include "hud/autofire_button.h"
#include "hud/command_hud.h"
#include "hud/drone_box.h"
#include "hud/system_button.h"
#include "hud/system_power_column.h"
#include "hud/systems_bar.h"
#include "hud/weapon_box.h"
#include "kit/plain_button.h"
#include "run_screens/confirm_window.h"
#include "run_screens/event_box.h"
#include "run_screens/sector_map_view.h"
#include "run_screens/ship_screen.h"
#include "run_screens/star_map_view.h"
#include "run_screens/store_view.h"
#include "run_screens/upgrades_view.h"

namespace {
constexpr int LOOKS = 60; // at a map, for whatever has no list of its places
constexpr const char* WITH_BUTTON[] = {"cloaking", "battery", "mind", "hacking", "doors", "teleporter", "artillery"};
constexpr const char* STAR_MAP[] = {"", "close", "jump", "wait", "distress", "next sector", "beacon"};
constexpr const char* SECTOR_MAP[] = {"", "close", "jump", "sector"};
}

Vec2 ControlList::anywhere_in(const Rect& rect) {
    return rect.pos + rect.size * Vec2(rng_.real(0.05, 0.95), rng_.real(0.05, 0.95));
}

void ControlList::add(const ConfirmWindow& question) {
    const std::vector<Rect> buttons = question.button_rects();
    for (size_t i = 0; i < buttons.size(); ++i)
        put("question " + question.text_id + (i == 0 ? ": yes" : ": no"), question, buttons[i].center());
}

void ControlList::add(const EventBox& event) {
    if (!event.layout()) return;
    for (const EventLayout::Choice& choice : event.layout()->choices)
        if (choice.enabled) put("event: choice", event, choice.hit.center());
}

void ControlList::add(const StoreView& store) {
    for (const StoreLayout::Spot& spot : store.spots())
        put("store: " + std::to_string(spot.code), store, spot.rect.center());
}

void ControlList::add(const ShipScreen& ship) {
    for (const auto& child : ship.children()) {
        const auto* upgrades = dynamic_cast<const UpgradesView*>(child.get());
        if (!upgrades || !upgrades->shown()) continue;
        for (const UpgradesView::Box& box : upgrades->boxes())
            if (!box.system.empty()) put("upgrade: " + box.system, *upgrades, box.rect.center());
    }
    for (int i = 0; i < 4; ++i) put("ship screen: somewhere", ship, anywhere_in(Rect(340, 60, 620, 560)));
}

void ControlList::add(const SectorMapView& map) {
    for (int i = 0; i < LOOKS; ++i) {
        const Vec2 at = anywhere_in(SectorMapView::BOX.grown(40));
        if (const auto hit = map.hit(at); hit.target != SectorMapView::Target::NONE)
            put(std::string("sector map: ") + SECTOR_MAP[int(hit.target)], map, at);
    }
}

void ControlList::add(const StarMapView& map) {
    for (int i = 0; i < LOOKS; ++i) {
        const Vec2 at = anywhere_in(StarMapPlaces::WINDOW.grown(40));
        if (const auto hit = map.hit(at); hit.target != StarMapView::Target::NONE)
            put(std::string("star map: ") + STAR_MAP[int(hit.target)], map, at);
    }
}

void ControlList::add_buttons(const std::string& window, const Node& on, const MenuButtons& buttons) {
    for (const auto& [name, button] : buttons)
        if (button.state != ButtonState::OFF) put(window + ": " + name, on, button.rect.center());
}

void ControlList::add(const SystemsBar& bar) {
    for (const char* system : WITH_BUTTON) {
        const SystemButton* button = bar.button(system);
        if (!button || !button->shown()) continue;
        const Vec2 at = anywhere_in(Rect({0, 0}, button->size()));
        if (const int half = button->half_at(at); half >= 0)
            put(std::string("button of ") + system + (half == 0 ? "" : ", lower half"), *button, at);
    }
}

void ControlList::add_hud(const Node& piece) {
    if (const auto* weapon = dynamic_cast<const WeaponBox*>(&piece)) {
        if (weapon->has_item()) put("weapon " + std::to_string(weapon->index + 1), piece, weapon->size() / 2);
    } else if (const auto* drone = dynamic_cast<const DroneBox*>(&piece)) {
        if (drone->has_item()) put("drone " + std::to_string(drone->index + 1), piece, drone->size() / 2);
    } else if (const auto* column = dynamic_cast<const SystemPowerColumn*>(&piece)) {
        if (column->mouse != Mouse::IGNORE) put("power of " + column->system_id(), piece, column->hit_rect().center());
    } else if (const auto* systems = dynamic_cast<const SystemsBar*>(&piece)) {
        add(*systems);
    } else if (const auto* autofire = dynamic_cast<const AutofireButton*>(&piece)) {
        put("autofire", piece, autofire->size() / 2);
    } else if (const auto* bar = dynamic_cast<const CommandHud*>(&piece)) {
        put("menu button", piece, bar->menu_rect().center());
    } else if (const auto* plain = dynamic_cast<const PlainButton*>(&piece)) {
        put("button " + plain->label.substr(0, plain->label.find(':')), piece, plain->size() / 2);
    }
}
