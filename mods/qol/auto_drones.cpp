#include "auto_drones.h"

#include "combat/combat.h"
#include "gamedata/varn_data.h"
#include "mod/settings.h"
#include "settings_list.h"
#include "ship/drone.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"
#include "ship/systems/drone_system_rule.h"

#include <algorithm>

bool AutoDrones::enabled() { return settings().on(DRONE_AUTO); }

const AutoDrones::Switch* AutoDrones::find(const ShipState& ship) const {
    const auto found =
        std::find_if(switches_.begin(), switches_.end(), [&](const Switch& s) { return s.ship == &ship; });
    return found == switches_.end() ? nullptr : &*found;
}

bool AutoDrones::is_on(const ShipState& ship) const {
    const Switch* found = find(ship);
    return found && found->on;
}

void AutoDrones::set_auto(ShipState& ship, bool on) {
    std::erase_if(switches_, [&](const Switch& s) { return !s.ship || s.ship == &ship; });
    switches_.push_back({Handle<ShipState>(&ship), on});
    std::erase_if(switched_off_, [&](const Handle<Drone>& drone) { return !drone || drone->owner == &ship; });
    varn_data().play(on ? "powerUpSystem" : "powerDownSystem");
}

void AutoDrones::fight_starts(ShipState& ship) {
    if (enabled() && settings().on(DRONE_AUTO_START) && !find(ship)) set_auto(ship, true);
}

void AutoDrones::drone_depowered(const ShipState& ship, Drone& drone, bool by_player) {
    if (by_player && enabled() && is_on(ship) && !stays_off(drone)) switched_off_.emplace_back(&drone);
}

void AutoDrones::drone_powered(Drone& drone) { std::erase(switched_off_, Handle<Drone>(&drone)); }

bool AutoDrones::stays_off(const Drone& drone) const {
    return std::any_of(switched_off_.begin(), switched_off_.end(), [&](const auto& off) { return off == &drone; });
}

void AutoDrones::step(const Combat& fight) const {
    if (!enabled()) return;
    for (const Fighter& fighter : fight.fighters)
        if (fighter.ship().is_player && is_on(fighter.ship())) deploy(fighter.ship());
}

int AutoDrones::deploy(ShipState& ship) const {
    const ShipState* enemy = ship.opponent.get();
    if (!enemy || enemy->is_destroyed() || !enemy->hostile || ship.is_destroyed()) return 0;
    const SystemState* system = ship.sys("drones");
    if (!system || system->is_power_locked()) return 0;
    int count = 0;
    for (const DronePtr& drone : ship.drones) {
        if (drone->powered || stays_off(*drone) || drone->rebuilding()) continue;
        if (!drone->deployed && (ship.drone_parts() < 1 || !drone->can_be_deployed())) continue;
        const int needed = drone->required_power();
        if (system->max_power() - DroneSystemRule::power_used(ship) < needed || ship.power_free() < needed) continue;
        count += DroneSystemRule::power_drone(ship, *drone) == DroneAnswer::OK;
    }
    return count;
}
