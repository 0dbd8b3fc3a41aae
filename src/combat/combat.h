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
// fields of ships and of this class and are carried out in the next step.
#pragma once

#include "combat/combat_records.h"
#include "combat/ship_space.h"
#include "combat/shot.h"
#include "core/hooks.h"
#include "core/random.h"

#include <memory>
#include <set>
#include <string_view>
#include <vector>

class Combat;
class CrewAI;
class Drone;
class ShipAI;
class WeaponState;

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
};

class Combat {
  public:
    Combat();
    ~Combat();

    /// The player's first. Both before the first step.
    void add_space(const SpacePtr& space, const SpacePtr& target = nullptr);
    Fighter* fighter_of(const ShipState* ship);
    SpacePtr space_of(const ShipState* ship) const;
    /// Gives a ship on the player's side a commander of its own.
    ShipAI& add_ai(const ShipState& ship);

    /// One fixed step of `delta` reported seconds.
    void step(double delta);

    /// Starts a volley.
    void fire(Fighter& from, WeaponState& weapon, const SpacePtr& to);
    void add_shot(const SpacePtr& space, ShotPtr shot);
    static Vec2 flak_point(Vec2 center, int radius, Rng& rng);

    /// What views advance their clocks by: 0 while the running battle is paused.
    static double world_delta(double delta);
    static bool world_paused();

    // The player's teleporter.
    /// How many travel; 0 when refused.
    int initiate_teleport(ShipState& ship, int room, TeleportMode mode);
    bool arm_teleporter(ShipState& ship, TeleportMode mode);
    void disarm_teleporter();
    /// True when an armed click was used up.
    bool teleport_room_clicked(int room);
    std::vector<std::shared_ptr<Drone>> space_drones() const;

    std::vector<Fighter> fighters;
    std::vector<ShotPtr> projectiles;
    bool paused = false;
    int speed_level = 0;
    Rng rng;
    TeleportMode player_tp_armed = TeleportMode::NONE;
    TeleportCommand player_tp_command;
};
