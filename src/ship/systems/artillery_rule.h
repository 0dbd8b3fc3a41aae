// The guns that charge by themselves: a ship's artillery follows the power of its system and picks its own aim.
#pragma once

#include "core/vec2.h"

#include <vector>

class Rng;
class ShipState;
class WeaponState;

namespace ArtilleryRule {
inline constexpr double MOD_BASE = 1.5;
inline constexpr double MOD_PER_POWER = 0.25;

/// Factor on the gun's cooldown.
double cooldown_modifier(int power);
/// Seconds from empty to charged.
double charge_time(const WeaponState& gun, int power);
/// Charges the ship's guns by `ticks` game ticks.
void tick(ShipState& ship, double ticks);
bool ready_to_fire(const ShipState& ship, const WeaponState& gun);
/// Where on the opponent the gun aims; a beam gets the start and the end of its sweep.
std::vector<Vec2> pick_points(const ShipState& ship, const WeaponState& gun, Rng& rng);
/// Empties every gun.
void jump(ShipState& ship);
}
