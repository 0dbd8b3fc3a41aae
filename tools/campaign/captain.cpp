#include "captain.h"

#include "run/goods/crew_roster.h"
#include "run/goods/ship_management.h"
#include "run/run_state.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"
#include "ship/weapon_state.h"

#include <algorithm>

namespace {
constexpr int FOR_REPAIRS = 20; // scrap that he keeps
constexpr int FOR_A_WEAPON = 80;
constexpr double FIREPOWER = 5; // that he wants in the first sector, see `firepower`
constexpr double FIREPOWER_PER_SECTOR = 1.5;
constexpr int FOR_SHIELDS = 130;
constexpr int STRONG_ENOUGH = 60; // percent of the hull, for a fight that he can avoid

struct Wish {
    SystemName system;
    int level;
};
/// In the order in which he wants them.
constexpr Wish WISHES[] = {{"weapons", 3}, {"shields", 4}, {"engines", 3}, {"weapons", 5},  {"shields", 6},
                           {"engines", 4}, {"weapons", 8}, {"pilot", 2},   {"doors", 2},    {"shields", 8},
                           {"engines", 6}, {"drones", 4},  {"medbay", 2},  {"cloaking", 2}, {"artillery", 3}};

int promise(const ChoiceView& choice, bool strong) {
    const RewardPreview& brings = choice.preview_res;
    const int goods =
        !brings.weapon.empty() + !brings.drone.empty() + !brings.augment.empty() + int(brings.crew.size());
    const bool fight = choice.event && choice.event->ship && choice.event->ship->hostile;
    return brings.res.scrap + 3 * (brings.res.fuel + brings.res.missiles) + 40 * goods + (choice.blue ? 50 : 0) +
           (!fight   ? 0
            : strong ? 25
                     : -40);
}
}

const ShipState& Captain::ship() const { return *run_.ship; }

/// Mostly what promises most, else anything: every event has more than one end.
void Captain::answer() {
    const bool curious = rng_.below(4) == 0;
    const bool strong = 100 * ship().hull > STRONG_ENOUGH * ship().max_hull;
    int best = 0;
    int best_worth = -1000;
    for (size_t i = 0; i < run_.dialog_choices.size(); ++i) {
        const ChoiceView& choice = run_.dialog_choices[i];
        const int worth = rng_.below(10) + (curious ? 0 : promise(choice, strong));
        if (!choice.enabled || worth <= best_worth) continue;
        best = int(i);
        best_worth = worth;
    }
    run_.apply({RunIntent::CHOOSE, best});
}

// ---- The ship ------------------------------------------------------------------------------------------------------

void Captain::manage_ship() {
    run_.mgmt->update(run_);
    dismiss_surplus();
    if (run_.apply({RunIntent::OPEN_SHIP_SCREEN, ShipManagement::EQUIPMENT})) mount_best_weapons();
    if (run_.apply({RunIntent::OPEN_SHIP_SCREEN, ShipManagement::UPGRADES})) upgrade();
    run_.apply({RunIntent::CLOSE_SHIP_SCREEN});
}

void Captain::dismiss_surplus() {
    while (CrewRoster::is_over_capacity(ship())) {
        if (!run_.apply({.type = RunIntent::CREW_DISMISS, .crew = CrewRoster::members(ship()).back()})) return;
        run_.apply({RunIntent::CREW_DISMISS_CONFIRM, 1});
    }
}

int Captain::weapon_bars() const {
    int bars = 0;
    for (const WeaponPtr& weapon : ship().weapons) bars += weapon->bp.power;
    return bars;
}

/// More bars can be used than there are.
bool Captain::needs_power() const {
    const UpgradeSession& pending = run_.mgmt->upgrades;
    int bars = 0;
    for (const SystemName id : SystemNames{"shields", "engines", "weapons", "oxygen", "drones"})
        if (const SystemState* system = ship().sys(id)) bars += system->level + pending.pending(id);
    return bars > pending.reactor_level(ship());
}

int Captain::savings() const {
    const bool unarmed = firepower() < FIREPOWER + FIREPOWER_PER_SECTOR * run_.sector;
    const bool bare = !ship().sys("shields") && ship().system_entry("shields");
    return FOR_REPAIRS + 2 * (ship().max_hull - ship().hull) + (bare ? FOR_SHIELDS : unarmed ? FOR_A_WEAPON : 0);
}

void Captain::upgrade() {
    const int reserve = savings();
    const auto raise = [&](std::string_view id) {
        return ship().scrap() > reserve && run_.apply({.type = RunIntent::UPGRADE_BUY, .sys = std::string(id)});
    };
    for (const Wish& wish : WISHES) {
        const SystemState* system = ship().sys(wish.system);
        if (!system) continue;
        const int level = system->id == "weapons" ? std::min(wish.level, weapon_bars()) : wish.level;
        while (system->level + run_.mgmt->upgrades.pending(wish.system) < level)
            if (!raise(needs_power() ? "reactor" : wish.system.text())) return;
    }
}
