#include "captain.h"

#include "run/crew_roster.h"
#include "run/last_stand.h"
#include "run/run_state.h"
#include "run/run_store.h"
#include "run/ship_management.h"
#include "run/star_map.h"
#include "ship/ship_state.h"

#include <algorithm>

namespace {
constexpr int ENOUGH_FUEL = 14;
constexpr int ENOUGH_MISSILES = 8;
constexpr int FOR_REPAIRS = 25; // scrap that he keeps
constexpr int FOR_A_WEAPON = 50;
constexpr int LOADED = 60; // scrap from which on he looks at the goods

struct Wish {
    const char* system;
    int level;
};
/// In the order in which he wants them.
constexpr Wish WISHES[] = {{"shields", 4}, {"engines", 3}, {"weapons", 4}, {"shields", 6},
                           {"weapons", 6}, {"engines", 5}, {"shields", 8}, {"pilot", 2},
                           {"doors", 2},   {"weapons", 8}, {"engines", 7}};

int promise(const ChoiceView& choice) {
    const RewardPreview& brings = choice.preview_res;
    const int goods =
        !brings.weapon.empty() + !brings.drone.empty() + !brings.augment.empty() + int(brings.crew.size());
    return brings.res.scrap + 3 * (brings.res.fuel + brings.res.missiles) + 40 * goods + (choice.blue ? 20 : 0);
}
}

/// Mostly what promises most, else anything: every event has more than one end.
void Captain::answer() {
    const bool curious = rng_.below(3) == 0;
    int best = 0;
    int best_worth = -1000;
    for (size_t i = 0; i < run_.dialog_choices.size(); ++i) {
        const ChoiceView& choice = run_.dialog_choices[i];
        const int worth = rng_.below(10) + (curious ? 0 : promise(choice));
        if (!choice.enabled || worth <= best_worth) continue;
        best = int(i);
        best_worth = worth;
    }
    run_.apply({RunIntent::CHOOSE, best});
}

// ---- Scrap ---------------------------------------------------------------------------------------------------------

void Captain::shop() {
    if (!run_.apply({RunIntent::OPEN_STORE})) return;
    const ShipState& ship = *run_.ship;
    const auto take = [&](int code) { return run_.apply({RunIntent::STORE_BUY, code}); };
    while (ship.hull < ship.max_hull && take(StoreCode::REPAIR_ONE)) {
    }
    while (ship.fuel() < ENOUGH_FUEL && take(StoreCode::FUEL)) {
    }
    while (ship.missiles() < ENOUGH_MISSILES && ship.scrap() > LOADED && take(StoreCode::MISSILES)) {
    }
    const int boxes = int(run_.store()->sections.size()) * 3;
    for (int i = 0; i < boxes && ship.scrap() > LOADED; ++i) {
        take(rng_.below(boxes));
        run_.apply({RunIntent::STORE_CONFIRM, 1});
    }
    run_.apply({RunIntent::CLOSE_STORE});
}

/// More bars can be used than there are.
bool Captain::needs_power() const {
    const UpgradeSession& pending = run_.mgmt->upgrades;
    int bars = 0;
    for (const char* id : {"shields", "engines", "weapons", "oxygen", "drones"})
        if (const SystemState* system = run_.ship->sys(id)) bars += system->level + pending.pending(id);
    return bars > pending.reactor_level(*run_.ship);
}

void Captain::manage_ship() {
    run_.mgmt->update(run_);
    while (CrewRoster::is_over_capacity(*run_.ship)) {
        if (!run_.apply({.type = RunIntent::CREW_DISMISS, .crew = CrewRoster::members(*run_.ship).back()})) break;
        run_.apply({RunIntent::CREW_DISMISS_CONFIRM, 1});
    }
    if (!run_.apply({RunIntent::OPEN_SHIP_SCREEN, 0})) return;
    const ShipState& ship = *run_.ship;
    int bars = 0; // that the weapons can use
    for (const WeaponPtr& weapon : ship.weapons) bars += weapon->bp.power;
    const bool unarmed = int(ship.weapons.size()) < ship.weapon_slots;
    const int reserve = FOR_REPAIRS + 2 * (ship.max_hull - ship.hull) + (unarmed ? FOR_A_WEAPON : 0);
    const auto raise = [&](const char* id) {
        return ship.scrap() > reserve && run_.apply({.type = RunIntent::UPGRADE_BUY, .sys = id});
    };
    for (const Wish& wish : WISHES) {
        const SystemState* system = ship.sys(wish.system);
        if (system && system->id == "weapons" && system->level >= bars) continue;
        for (int level = system ? system->level : wish.level; level < wish.level; ++level)
            if (!raise(needs_power() ? "reactor" : wish.system)) break;
    }
    run_.apply({RunIntent::CLOSE_SHIP_SCREEN});
}

// ---- The way -------------------------------------------------------------------------------------------------------

/// Before the fleet is at that beacon.
int Captain::jumps_until_taken(int id) const {
    if (!run_.fleet) return 99;
    const double gap = run_.map->beacon(id)->pos.x - run_.fleet->center.x - run_.fleet->radius();
    return int(gap / std::max(run_.fleet->next_move(false, false), 1));
}

int Captain::way_to(int from, int to) const { return int(run_.map->path(from, to).size()) - 1; }

/// Something new while there is time, else straight on. -1: he stays, to guard the base of the last sector.
int Captain::next_beacon() {
    const StarMap& map = *run_.map;
    const int goal = map.exit;
    if (LastStand::active(run_)) { // the flagship comes to the base by itself
        const std::vector<int> way = map.path(run_.current_beacon, goal);
        if (way.size() > 1) return way[1];
        return run_.has_hostile() ? map.links_of(goal).front() : -1;
    }
    const int left = jumps_until_taken(goal);
    int best = -1;
    int best_worth = 0;
    for (const int id : map.links_of(run_.current_beacon)) {
        const Beacon& beacon = *map.beacon(id);
        const int way = way_to(id, goal);
        int worth = 1000 - 20 * way + rng_.below(10);
        if (beacon.fleet) worth -= 300;
        if (beacon.known && beacon.event && beacon.event->store) worth += 3 * (run_.ship->max_hull - run_.ship->hull);
        if (beacon.visited == 0 && way + 2 < left && id != goal) worth += 100;
        if (best < 0 || worth > best_worth) {
            best = id;
            best_worth = worth;
        }
    }
    return best;
}

bool Captain::travel() {
    if (!run_.apply({RunIntent::OPEN_MAP})) return false;
    run_.apply({RunIntent::LEAVE_CREW_CONFIRM, 1});
    if (run_.apply({RunIntent::NEXT_SECTOR})) return run_.choosing_sector ? choose_sector() : true;
    const int next = next_beacon();
    if (next >= 0 && run_.apply({RunIntent::SELECT_BEACON, next})) return run_.apply({RunIntent::CONFIRM_JUMP});
    if (!run_.apply({RunIntent::WAIT})) return false;
    while (run_.waiting()) run_.step_wait(0.5);
    return true;
}

bool Captain::choose_sector() {
    const std::vector<int>& next = run_.tree->neighbours(run_.sector_id);
    if (next.empty()) return false;
    run_.apply({RunIntent::SELECT_SECTOR, next[size_t(rng_.below(int(next.size())))]});
    return run_.apply({RunIntent::CONFIRM_SECTOR});
}
