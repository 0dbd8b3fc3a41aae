// A run of the sample game as its player lives it, without a window: beacons, fights to their end, sectors.
//
//     Voyage voyage("PLAYER_SHIP_MANTIS");
//     voyage.meet("REBEL_FAT");
//     voyage.shoot("LASER_BURST_2", 3);                    // at room 3
//     voyage.play(5);
//
// The ship begins without guns, the enemy holds its fire, and every shot hits: `dodge` changes that.
#pragma once

#include "combat/combat.h"
#include "gamedata/varn_data.h"
#include "profile/run_save.h"
#include "run/events/event_engine.h"
#include "run/map/star_map.h"
#include "run/run_frame.h"
#include "run/run_state.h"
#include "ship/crew/crew_member.h"
#include "ship/ship_hooks.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"
#include "ship/systems/drone_system_rule.h"
#include "ship/weapon_state.h"
#include "support/small_ship.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

class Voyage {
  public:
    explicit Voyage(const std::string& blueprint)
        : Voyage(RunState::new_run(7, {.ship = blueprint})) {
        ship.weapons.clear();
        settle();
    }
    /// One that goes on; its enemy comes with `meet_again`.
    explicit Voyage(RunPtr continued)
        : run(std::move(continued))
        , ship(*run->ship)
        , aim_(hooks().set_rule(evasion, "test", [this](const auto&, const ShipState&) { return dodge; })) {
        RunState::current() = run;
        face(nullptr);
    }
    ~Voyage() { RunState::current().reset(); }

    /// Nothing is asked any more, and nobody is there.
    void settle() {
        run->close_dialog();
        run->enemy.reset();
        ship.opponent.reset();
        face(nullptr);
    }
    void enter_sector(int number) {
        run->enter_sector(number - 1, run->sector_desc);
        settle();
    }
    void jump(Env environment = Env::NONE) {
        Beacon& next = *run->map->beacon(run->map->links_of(run->current_beacon).front());
        next.event = EventEngine::new_event("QUIET");
        next.event->environment = environment;
        next.event_fresh = true;
        run->fleet.reset(); // it would take the beacon
        run->jump_to(next.id);
        settle();
    }
    ShipState& meet(const std::string& blueprint = "REBEL_FAT") {
        run->meet({.blueprint = blueprint, .hostile = true});
        face(run->build_enemy_ship());
        enemy->weapons.clear();
        enemy->shield_layers = 0;
        if (SystemState* shields = enemy->sys("shields")) enemy->damage_system(shields->key, shields->level);
        return *enemy;
    }
    void meet_again() {
        fight = std::make_unique<Combat>();
        RunSave::begin_fight(*run, *fight);
        enemy = fight->fighters.back().space->ship;
    }
    void play(double seconds = STEP) {
        for (; seconds > STEP / 2; seconds -= STEP) {
            fight->step(STEP);
            run_frame(*run, *fight, STEP);
        }
    }
    /// The enemy blows up.
    void destroy() {
        enemy->hull = 0;
        while (!run->enemy->done) play();
    }
    void kill_crew(ShipState& aboard, int most = 99) {
        for (const CrewPtr& who : CrewList(aboard.crew))
            if (!who->player_owned && who->is_alive() && most-- > 0) who->hp = 0;
        play(2 * STEP);
    }

    /// A new gun of the player's, which fires at once; a beam sweeps on to `room2`.
    WeaponPtr shoot(std::string_view name, int room = 0, int room2 = 0) {
        const auto gun = std::make_shared<WeaponState>(varn_data().weapon_blueprint(name));
        fit("weapons", 8);
        ship.weapons.push_back(gun);
        shoot(gun, room, room2);
        return gun;
    }
    void shoot(const WeaponPtr& gun, int room = 0, int room2 = 0) {
        ship.set_missiles(9);
        gun->set_target(enemy, room, enemy->room_rect(room).center(), false, enemy->room_rect(room2).center());
        gun->charge = gun->max_charge(0);
        play(2 * STEP);
    }
    /// With power for all that it can do.
    SystemState& fit(SystemName id, int level = 1) {
        ship.reactor_max = 60;
        if (!ship.sys(id)) ship.add_system(id, level);
        SystemState& system = *ship.sys(id);
        system.level = level;
        system.damage = 0;
        while (ship.increase_power(id, false) == PowerAnswer::OK) {
        }
        return system;
    }
    void launch(const std::vector<std::string>& drones) {
        fit("drones", 8);
        ship.set_drone_parts(int(drones.size()));
        DroneSystemRule::set_drones(ship, drones);
        for (const DronePtr& drone : ship.drones) DroneSystemRule::power_drone(ship, *drone);
    }

    RunPtr run;
    ShipState& ship;
    ShipPtr enemy;
    std::unique_ptr<Combat> fight;
    int dodge = 0; // percent

  private:
    static constexpr double STEP = 1.0 / 60; // seconds

    void face(const ShipPtr& other) {
        enemy = other;
        fight = std::make_unique<Combat>();
        const auto here = std::make_shared<ShipSpace>(run->ship);
        const auto there = other ? std::make_shared<ShipSpace>(other) : nullptr;
        fight->add_space(here, there);
        if (there) fight->add_space(there, here);
    }

    Subscription aim_;
};
