// The drone system: which drones have power, which are out, and what that costs.
//
// The system's `power` always equals what its powered drones draw from the reactor and the battery.
#pragma once

#include "core/hooks.h"
#include "ship/answers.h"

#include <string>
#include <vector>

class Drone;
class ShipState;
class SystemState;

inline constexpr Event<ShipState&, Drone&> drone_powered{"drone_powered"};
inline constexpr Event<ShipState&, Drone&, bool> drone_depowered{"drone_depowered"}; // true: by the player's own hand
inline constexpr Event<ShipState&, Drone&> drone_deployed{"drone_deployed"};
inline constexpr Event<ShipState&, Drone&> drone_ready{"drone_ready"}; // can be launched again
inline constexpr Event<ShipState&, Drone&> drone_destroyed{"drone_destroyed"};

namespace DroneSystemRule {
inline constexpr const char* RECOVERY_AUG = "DRONE_RECOVERY";
inline constexpr int ENEMY_MAX_DRONES = 3;

/// Reads drones, parts and slots from the ship's blueprint.
void load_drones(ShipState& ship);
void set_drones(ShipState& ship, const std::vector<std::string>& blueprint_names);
bool swap_drones(ShipState& ship, int a, int b);
int power_used(const ShipState& ship);
bool fits(const ShipState& ship, const SystemState& system, const Drone& drone);
/// Sets the system's power to what the drones use.
void sync(ShipState& ship);

DroneAnswer power_drone(ShipState& ship, Drone& drone);
void depower_drone(ShipState& ship, Drone& drone);
void player_depower(ShipState& ship, Drone& drone);
/// Off and in, its part lost: the drone leaves the ship.
void put_away(ShipState& ship, Drone& drone);
/// Launches or recalls; false when a crew drone finds no place to stand.
bool set_deployed(ShipState& ship, Drone& drone, bool on);
/// The player's click on a drone.
DroneAnswer player_toggle(ShipState& ship, Drone& drone);

void tick(ShipState& ship, double seconds);
/// Shares the system's bonus power among the drones.
void update_bonus(ShipState& ship);
void recall(ShipState& ship, Drone& drone);
/// Switches drones off, the last slot first, while they use more than the system can carry.
void check_max_power(ShipState& ship);
void force_decrease(ShipState& ship, int bars);
bool depower_last(ShipState& ship);
void jump(ShipState& ship);
void ship_destroyed(ShipState& ship);
}
