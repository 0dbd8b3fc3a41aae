// The cloak: unseen for some seconds, each volley costs a part of them.
#pragma once

class ShipState;
class SystemState;

namespace CloakRule {
inline constexpr double SECONDS_PER_POWER = 5.0;
inline constexpr int COOLDOWN_UNITS = 4; // lock units of 5 s
inline constexpr double FIRE_COST = 0.2; // of the full time, for each volley

bool ready(const ShipState& ship);
bool turn_on(ShipState& ship);
void turn_off(ShipState& ship);
void tick(ShipState& ship, double seconds);
/// Changes the length of the running cloak and keeps the part that has passed.
void set_max_time(SystemState& cloak, double goal_seconds);
void fired_weapon(ShipState& ship);
void jump(ShipState& ship);
/// 0 to 1 while it is on, else -1.
double remaining_fraction(const ShipState& ship);
}
