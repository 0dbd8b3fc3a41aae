// The backup battery: bars on top of the reactor for half a minute, then a long rest.
#pragma once

class ShipState;
class SystemState;

namespace BatteryRule {
inline constexpr double DURATION = 30.0; // seconds
inline constexpr int BARS_PER_POWER = 2;
inline constexpr double COOLDOWN_UNITS = 4.0; // lock units of 5 s
inline constexpr int HACK_REACTOR_LOSS = 2;   // bars

bool ready(const ShipState& ship);
bool turn_on(ShipState& ship);
void turn_off(ShipState& ship);
void tick(ShipState& ship, double seconds);
void jump(ShipState& ship);
/// What is left of its time while it is on, 0 to 1; -1 when it is ready or missing.
double cooldown_fraction(const ShipState& ship);
/// Takes battery bars from systems until no more are in use than there are.
void check_battery_power(ShipState& ship);
/// Answers the bars freed, at least 1.
int remove_battery_power(ShipState& ship, SystemState& system);
}
