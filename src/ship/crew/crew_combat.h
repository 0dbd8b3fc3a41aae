// Fighting aboard: who faces whom, fists, hand weapons and the ion drone's blast.
//
// `ship` is always the ship on which the fight takes place, and `c` somebody aboard it. A hit that lands waits in
// `damage_done` of whoever struck it until the next step applies it. The ion drone's half is in ion_drone.cpp.
#pragma once

#include "core/hooks.h"
#include "core/vec2.h"
#include "ship/combat_records.h"

class ShipState;

inline constexpr Event<ShipState&, CrewMember&, CrewMember&> crew_killed{"crew_killed"}; // killer, victim

namespace CrewCombat {
inline constexpr double SHOT_RANGE = 22.0;     // px
inline constexpr double SHOT_SPEED = 10.0;     // px per game tick
inline constexpr double SHOT_HIT_TIME = 0.5;   // seconds an impact is shown
inline constexpr double ION_TIMER = 6.0;       // seconds of recharge between two blasts
inline constexpr double ION_CHARGE_TIME = 1.0; // seconds of charging before the blast builds up
inline constexpr double ION_EXPLOSION_TIME = 0.5;
inline constexpr double ION_EXPLOSION_HALF = 32.0; // px, half the blast picture
inline constexpr double ION_DOOR_LOOP = 1.5;

/// The living of the other side in the room of `c`, in crew order, without those who are being teleported.
CrewList opponents(const ShipState& ship, const CrewMember& c);
void update_targets(ShipState& ship);
/// `target` may be none.
void set_target(CrewMember& c, const std::shared_ptr<CrewMember>& target, bool forced);
/// Applies the damage that `c` landed and moves its attack on; true when it killed somebody.
bool update_attack(ShipState& ship, CrewMember& c, double seconds);
bool consume_damage(ShipState& ship, CrewMember& c);
/// Lets an enemy use its lockdown power in a fight.
bool enemy_lockdown(ShipState& ship, CrewMember& c);
Vec2 aim_point(const ShipState& ship, const CrewMember& target);
/// Fires the hand weapon when it is ready; `exact` aims without jitter.
void shoot(ShipState& ship, CrewMember& c, Vec2 at, bool exact, double seconds);
void update_shots(ShipState& ship, CrewMember& c, double seconds);
/// Frame of the firing animation for a direction.
int firing_frame(Vec2 from, Vec2 to);
void update_ion_drone(ShipState& ship, CrewMember& c, double seconds);
/// The ion drone is at work: it batters a door or sabotages a system.
bool ion_drone_works(const ShipState& ship, const CrewMember& c);

// Shared by hand weapons and the ion drone.
void turn_to(CrewMember& c, Vec2 point);
void turn_to_blocking_door(const ShipState& ship, CrewMember& c);
/// Draws the damage of a blow that has just struck; the next step applies it.
void land_hit(ShipState& ship, CrewMember& c);
}
