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

bool AutoDrones::is_on(const ShipState& ship) { return ship.auto_drones.value_or(false); }

void AutoDrones::set_auto(ShipState& ship, bool on) {
    ship.auto_drones = on;
    for (const DronePtr& drone : ship.drones) drone->stays_off = false;
    watch_ = {};
    varn_data().play(on ? "powerUpSystem" : "powerDownSystem");
}

void AutoDrones::fight_starts(ShipState& ship) {
    watch_ = {};
    if (enabled() && settings().on(DRONE_AUTO_START) && !ship.auto_drones) set_auto(ship, true);
}

void AutoDrones::drone_depowered(const ShipState& ship, Drone& drone, bool by_player) {
    if (by_player && enabled() && is_on(ship)) drone.stays_off = true;
}

void AutoDrones::drone_powered(Drone& drone) { drone.stays_off = false; }

namespace {
/// Whether it has something to do here and now.
bool is_wanted(const ShipState& ship, const Drone& drone) {
    if (drone.powered || drone.stays_off || drone.rebuilding()) return false;
    if (drone.kind == Drone::Kind::SHIP_REPAIR && ship.hull >= ship.max_hull) return false;
    return drone.deployed || (ship.drone_parts() > 0 && drone.can_be_deployed());
}

/// How many of the bars are left.
int deploy(ShipState& ship, int bars) {
    const ShipState* enemy = ship.opponent.get();
    if (!enemy || enemy->is_destroyed() || !enemy->hostile || ship.is_destroyed()) return bars;
    const SystemState* system = ship.sys("drones");
    if (!system || system->is_power_locked()) return bars;
    for (const DronePtr& drone : std::vector<DronePtr>(ship.drones)) {
        const int needed = drone->required_power();
        const bool fits = needed <= std::min(system->max_power() - DroneSystemRule::power_used(ship), bars);
        if (fits && is_wanted(ship, *drone) && DroneSystemRule::power_drone(ship, *drone) == DroneAnswer::OK)
            bars -= needed;
    }
    return bars;
}
}

void AutoDrones::step(ShipState& ship, double seconds) {
    const int free = ship.reactor_free();
    if (watch_.ship != &ship) watch_ = {Handle<ShipState>(&ship), free, free};
    watch_.steady = free > watch_.seen ? 0 : watch_.steady + seconds;
    watch_.ours = deploy(ship, watch_.steady >= HANDS_OFF ? free : std::min(free, watch_.ours));
    watch_.seen = ship.reactor_free();
}

void AutoDrones::step(const Combat& fight, double seconds) {
    if (!enabled()) return;
    for (const Fighter& fighter : fight.fighters)
        if (ShipState& ship = fighter.ship(); ship.is_player && is_on(ship)) step(ship, seconds);
}
