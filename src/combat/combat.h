// The fight: steps two ships against each other, launches their shots and carries their boarders over.
//
//     auto player = std::make_shared<ShipSpace>(ShipState::create("PLAYER_SHIP_HARD", true));
//     auto enemy = std::make_shared<ShipSpace>(ShipState::create("REBEL_FAT", false));
//     Combat combat;
//     combat.add_space(player, enemy);
//     combat.add_space(enemy, player);
//     while (!enemy->ship->destroyed_done()) combat.step(1.0 / 60);
//
// It needs no window and no clock. While `paused` only the player's airlocks move; orders given meanwhile wait in
// fields of ships and of this class and are carried out in the next step. It never names a winner: whoever made the
// fight looks at the ships.
//
// The class is written in four files: combat.cpp (the step), combat_shots.cpp, combat_teleport.cpp and
// combat_drones.cpp.
#pragma once

#include "combat/ship_space.h"
#include "combat/shot.h"
#include "core/hooks.h"
#include "core/random.h"
#include "ship/answers.h"
#include "ship/combat_records.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class Combat;
class CrewAI;
class Drone;
class Projectile;
class ShipAI;
class WeaponState;
struct MiniProjectile;

/// Before the first shot of a volley leaves: a listener may still change its `volley_entry_angle`.
inline constexpr Event<ShipState&, WeaponState&, ShipState&> weapon_fired{"weapon_fired"};
inline constexpr Event<ShipState&, CrewMember&> crew_cloned{"crew_cloned"};
inline constexpr Event<Combat&, double> sim_tick{"sim_tick"};                     // game seconds
inline constexpr Event<ShipState&, ShipState&, CrewMember&> boarding{"boarding"}; // left, reached

/// One side of the fight.
struct Fighter {
    SpacePtr space;
    SpacePtr target;            // none at a beacon without an enemy
    std::unique_ptr<ShipAI> ai; // none for a ship that the player commands
    std::unique_ptr<CrewAI> crew_ai;
    std::vector<std::shared_ptr<TeleportEntry>> parties; // whom this ship's teleporter moves
    bool destruction_handled = false;
    bool crew_killed = false; // with the wreck

    ShipState& ship() const { return *space->ship; }
    bool hostile() const;
};

/// How views hold the fight that they show, so that nobody has to know when the last of them is gone.
using FightPtr = std::shared_ptr<const Combat>;

class Combat {
  public:
    Combat();
    ~Combat();
    Combat(const Combat&) = delete;

    /// The player's first. Both before the first step.
    void add_space(const SpacePtr& space, const SpacePtr& target = nullptr);
    Fighter* fighter_of(const ShipState* ship);
    SpacePtr space_of(const ShipState* ship) const;
    /// Whether anybody of a side lives, wherever they are, or may still be cloned. Drones don't count.
    bool has_crew(bool players_side) const;
    /// Gives a ship on the player's side a commander of its own.
    ShipAI& add_ai(const ShipState& ship);

    /// One fixed step of `delta` reported seconds.
    void step(double delta);

    /// Starts a volley at the weapon's target, which `to` shows.
    void fire(Fighter& from, WeaponState& weapon, const SpacePtr& to);
    void add_shot(const SpacePtr& space, const ShotPtr& shot);
    /// An even draw from the disc.
    static Vec2 flak_point(Vec2 center, int radius, Rng& rng);

    /// Whether a view of this fight stands still, and what its clock advances by. Without a fight it never stops.
    static bool world_paused(const FightPtr& fight) { return fight && fight->paused; }
    static double world_delta(const FightPtr& fight, double delta) { return world_paused(fight) ? 0 : delta; }

    // Teleporters.
    /// How many travel; 0 when refused. `room` -1: any room of the other ship.
    int initiate_teleport(ShipState& ship, int room, TeleportMode mode);
    /// The player's: a button arms it, a click on the enemy ship aims it. Choosing the armed mode again disarms it.
    ArmAnswer arm_teleporter(ShipState& ship, TeleportMode mode);
    void disarm_teleporter();
    /// True when an armed click was used up.
    bool teleport_room_clicked(int room);

    /// All that fly, of either side.
    std::vector<std::shared_ptr<Drone>> space_drones() const;

    std::vector<Fighter> fighters;
    std::vector<ShotPtr> projectiles;
    bool paused = false;
    int speed_level = 0;
    Rng rng;
    double time = 0;        // game seconds of all steps that were not paused
    int next_beam_side = 0; // from where the next beam comes, see `Beam::side_point`
    TeleportMode player_tp_armed = TeleportMode::NONE;
    TeleportCommand player_tp_command;

  private:
    // The step.
    void copy_hostility();
    void tick_airlocks(double seconds);
    void step_fighter(Fighter& fighter, double ticks);
    void tick_ai(Fighter& fighter);
    void update_deaths();
    void handle_destruction(Fighter& fighter);
    void run_clonebays();
    void show_system_explosions();

    // Weapons and shots.
    void update_weapons(Fighter& fighter);
    void update_artillery(Fighter& fighter);
    void launch_due_shots(Fighter& from, const std::shared_ptr<WeaponState>& weapon);
    void launch_shot(Fighter& from, const std::shared_ptr<WeaponState>& weapon, int left);
    void launch_projectile(Fighter& from, const SpacePtr& to, const WeaponState& weapon, Vec2 target,
                           const MiniProjectile& piece);
    void launch_shards();
    void launch_shard(const SpacePtr& from, const SpacePtr& to, const ShardEntry& shard);
    void step_shots(double ticks);
    /// Beams come from all sides in turn, whoever fires them.
    int take_beam_side() { return std::exchange(next_beam_side, (next_beam_side + 1) % 4); }
    void trace_fire(const Fighter& from, const WeaponState& weapon, const ShipState& to) const;

    // Teleports.
    void update_teleports(Fighter& fighter);
    /// Whether somebody is still on the way.
    bool advance_traveller(const std::shared_ptr<TeleportEntry>& entry);
    void update_event_arrivals(ShipState& ship);
    void update_player_teleport(ShipState& ship);
    void use_hacked_systems(ShipState& ship);

    // Drones in space.
    void update_drones(double ticks);
    void launch_drone_shot(const Drone& drone, const DroneShot& shot);
    void collide_in_space(double ticks);
    bool hit_drone(Projectile& shot, const std::vector<std::shared_ptr<Drone>>& drones);
    void offer_targets(double ticks, const std::vector<Projectile*>& shots,
                       const std::vector<std::shared_ptr<Drone>>& drones);

    double seconds_ = 0; // game seconds of this step
    int shots_made_ = 0;
};

/// What a loaded fight needs beside its ships and shots to go on as the saved one would.
template <class V> void fields(V& v, Combat& c) {
    v("rng", c.rng);
    v("time", c.time);
    v.via(
        "next_beam_side", [&] { return c.next_beam_side; },
        [&](int side) { c.next_beam_side = std::clamp(side, 0, 3); });
}
