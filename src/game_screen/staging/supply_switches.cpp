#include "core/log.h"
#include "core/text.h"
#include "game_screen/staging/refit.h"
#include "game_screen/staging/run_switches.h"
#include "run/events/dialog_answers.h"
#include "run/goods/run_store.h"
#include "run/goods/ship_management.h"
#include "run/map/star_map.h"
#include "run/run_state.h"
#include "run_screens/input_profile.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"
#include "ship/weapon_state.h"

#include <algorithm>
#include <array>

namespace {
// ---- Stores --------------------------------------------------------------------------------------------------------

/// The kinds of goods that a store sells; "-" for no store.
std::string sections_of(const RunStore* store) {
    if (!store) return "-";
    std::vector<std::string_view> kinds;
    for (const StoreSection& section : store->sections) kinds.push_back(RunStore::KINDS[size_t(section.type)]);
    return join(kinds, " ");
}

/// Jumps to the nearest store. `open`: also opens its window.
void go_to_store(const StagedRun& staged, bool open) {
    RunState& run = staged.run;
    answer_dialogs(run);
    const int beacon = nearest_beacon(run, Wanted::STORE);
    if (beacon >= 0) run.jump_to(beacon);
    answer_dialogs(run); // a store cannot be opened while its beacon's event is shown
    if (open) staged.input.store_open();
    log_info("store beacon %d: open %s, sections %s", beacon, yes_or_no(run.store_open),
             sections_of(run.store().get()));
}

/// Clicks on a box or button of the store; for codes see `StoreCode`.
void click_store(const StagedRun& staged, const SwitchValue& code) {
    const RunState& run = staged.run;
    staged.input.store_click(code.number());
    log_info("store select %s: selected %d, answer %s, scrap %d", code.text(), run.store_selected,
             word(run.store_answer), run.ship->scrap());
}

/// Shows the question with this text, as before the purchase of the first offer.
void ask_in_store(const StagedRun& staged, const SwitchValue& text_id) {
    const std::shared_ptr<RunStore> store = staged.run.store();
    if (store) store->pending_confirm = StoreQuestion{.section = 0, .box = 0, .text_id = text_id.text()};
}

// ---- The ship ------------------------------------------------------------------------------------------------------

/// "weapon:BEAM_1" gives a weapon, and "crew:human" a crew member. Drones and augments work like weapons.
void give(const StagedRun& staged, const SwitchValue& what) {
    if (what.size() < 2) return;
    const std::string kind(what.part(0)), name(what.part(1));
    RunState& run = staged.run;
    if (kind == "crew") {
        run.ship->add_crew(name, PLAYERS);
        log_info("give crew %s: %d crew", name, int(run.ship->own_crew().size()));
        return;
    }
    const RewardRow given = run.mgmt->inv.add_reward(run, kind, name);
    log_info("give %s %s: %s", kind, name, to_value(given).text());
}

/// Installs all systems that fit, except artillery and the clone bay. Raises all systems to their highest levels, and
/// repairs everything.
void install_everything(ShipState& ship) {
    for (const SystemEntry& entry : std::vector(ship.blueprint.systems)) {
        if (entry.id == "clonebay") continue; // it would replace the medbay
        if (entry.id != "artillery" && !ship.sys(entry.id)) ship.install_system(entry.id);
    }
    ship.reactor_max = UpgradeSession::REACTOR_MAX;
    for (const SystemName key : ship.system_list()) {
        SystemState& system = *ship.sys(key);
        system.level = std::max(system.level, UpgradeSession::max_level(ship, system.id));
        ship.repair_system(key, system.level);
    }
    ship.hull = ship.max_hull;
}

void power_everything(ShipState& ship) {
    constexpr int MAX_BARS = 8; // of a single system
    for (const SystemName key : ship.system_list()) {
        if (key == "weapons" || key == "drones") continue; // powered through their weapons and drones
        for (int bar = 0; bar < MAX_BARS; ++bar)
            if (ship.increase_power(key) != PowerAnswer::OK) break;
    }
    for (const WeaponPtr& weapon : ship.weapons) ship.try_power_weapon(*weapon);
}

/// Gives the ship all systems at their highest level, weapons, drones, a full crew and supplies.
void load_ship(const StagedRun& staged, const SwitchValue&) {
    constexpr std::array CREW{"human", "engi", "mantis", "rock", "energy", "slug", "crystal", "anaerobic"};
    ShipState& ship = *staged.run.ship;
    install_everything(ship);
    replace_weapons(ship, {"LASER_BURST_3", "BEAM_2", "ION_2", "LASER_BURST_2"});
    replace_drones(ship, {"DEFENSE_2", "COMBAT_2"});
    for (size_t i = ship.own_crew().size(); i < CREW.size(); ++i) ship.add_crew(CREW[i], PLAYERS);
    ship.set_scrap(999);
    ship.set_fuel(30);
    ship.set_missiles(30);
    ship.set_drone_parts(30);
    power_everything(ship);
    std::vector<std::string> weapons;
    for (const WeaponPtr& weapon : ship.weapons) weapons.push_back(weapon->bp.name);
    log_info("loaded: reactor %d, %d crew, weapons %s", ship.reactor_max, int(ship.own_crew().size()),
             to_value(weapons).text());
}

using Staged = const StagedRun&;
using Value = const SwitchValue&;
const RunSwitch SWITCHES[] = {
    {"--fuel=", [](Staged staged, Value value) { staged.run.ship->set_fuel(value.number()); }},
    {"--scrap=", [](Staged staged, Value value) { staged.run.ship->set_scrap(value.number()); }},
    {"--hull-player=", [](Staged staged, Value value) { staged.run.ship->hull = value.number(); }},
    {"--varn=", [](Staged staged, Value value) { staged.run.ship->varn_charge = std::clamp(value.real(), 0.0, 1.0); }},
    {"--give=", give},
    {"--loaded", load_ship},
    {"--store", [](Staged staged, Value) { go_to_store(staged, true); }},
    {"--store-arrive", [](Staged staged, Value) { go_to_store(staged, false); }},
    {"--store-select=", click_store},
    {"--store-hover=", [](Staged staged, Value value) { staged.input.store_hover(value.number()); }},
    {"--store-page=", [](Staged staged, Value value) { staged.input.store_page(value.number()); }},
    {"--store-tab=", [](Staged staged, Value value) { staged.input.store_tab(value.number()); }},
    {"--store-confirm=", ask_in_store},
};
}

std::span<const RunSwitch> supply_switches() { return SWITCHES; }
