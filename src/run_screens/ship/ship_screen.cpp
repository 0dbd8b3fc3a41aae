#include "run_screens/ship/ship_screen.h"

#include "kit/hud_layout.h"
#include "run/goods/ship_management.h"
#include "run/run_state.h"
#include "run_screens/ship/crew_manifest_view.h"
#include "run_screens/ship/equipment_view.h"
#include "run_screens/ship/upgrades_view.h"
#include "run_screens/window_places.h"

#include <optional>

namespace {
std::optional<ShipManagement::Tab> tab_of(Key key) {
    switch (key) {
    case Key::U: return ShipManagement::UPGRADES;
    case Key::C: return ShipManagement::CREW;
    case Key::I: return ShipManagement::EQUIPMENT;
    default: return std::nullopt;
    }
}
}

ShipScreen::ShipScreen(std::shared_ptr<RunState> run, const std::shared_ptr<InputProfile>& input)
    : run_(std::move(run))
    , upgrades_(&add<UpgradesView>(run_, input))
    , crew_(&add<CrewManifestView>(run_, input))
    , equipment_(&add<EquipmentView>(run_, input, EquipmentView::Place::SHIP)) {
    set_size(HudLayout::FRAME);
    mouse = Mouse::IGNORE; // the tabs handle the mouse
    visible = false;
}

bool ShipScreen::is_open() const { return run_->mgmt->open && !run_->over(); }

void ShipScreen::update(double) {
    visible = is_open();
    upgrades_->visible = run_->mgmt->tab == ShipManagement::UPGRADES;
    crew_->visible = run_->mgmt->tab == ShipManagement::CREW;
    equipment_->visible = run_->mgmt->tab == ShipManagement::EQUIPMENT;
}

bool ShipScreen::key(const InputEvent& event) {
    if (!is_open()) return false;
    const bool used_by_crew_tab = run_->mgmt->tab == ShipManagement::CREW && crew_->key(event); // to edit a name
    if (!used_by_crew_tab && !event.repeat) press_tab_key(event.key);
    return true;
}

void ShipScreen::press_tab_key(Key key) {
    const std::optional<ShipManagement::Tab> tab = tab_of(key);
    if (key == Key::ESCAPE || tab == run_->mgmt->tab)
        run_->apply({RunIntent::CLOSE_SHIP_SCREEN});
    else if (tab)
        run_->apply({RunIntent::SET_TAB, *tab});
}

Rect ShipScreen::touch_group() const {
    const Rect beside = equipment_->layout().beside();
    return beside.size == Vec2() ? WindowPlaces::WINDOW : WindowPlaces::WINDOW.merged(beside);
}
