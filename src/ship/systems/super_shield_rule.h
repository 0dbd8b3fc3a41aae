// The pool of points that stops everything before the shield layers do. It never recharges in a fight.
#pragma once

class Rng;
class ShipState;
struct Damage;
struct SuperHit;

namespace SuperShieldRule {
inline constexpr const char* AUG = "ENERGY_SHIELD";
inline constexpr int FLAGSHIP_POINTS = 12;

/// Gives a ship with the augment its pool; once a tick.
void loop(ShipState& ship);
void jump(ShipState& ship);
void instant_charge(ShipState& ship);
void drain(ShipState& ship);
/// Sets the pool and its size.
void power(ShipState& ship, int points);
/// Only the last stage starts with a pool.
void flagship_stage(ShipState& ship, int stage);
/// Lets a shot strike the pool.
SuperHit hit(ShipState& ship, const Damage& damage, Rng& rng);
}
