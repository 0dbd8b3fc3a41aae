// The jump drive: what it needs and how fast it charges. The charge itself lies in the ship, as `varn_charge`.
#pragma once

class ShipState;

namespace VarnDrive {
/// How long whoever flees has to hold out until the drive has charged, unless an event names another time.
inline constexpr double ESCAPE_SECONDS = 15;
/// In which a ship that jumps disappears.
inline constexpr double JUMP_OUT_SECONDS = 2;

bool engines_function(const ShipState& ship);
/// Somebody must be at the helm, but for ships without crew by design.
bool pilot_function(const ShipState& ship);
/// What a jump needs. Hacked systems do for a drive that is charged.
bool jump_systems_ok(const ShipState& ship);
/// Engines and piloting both work, and neither is hacked: the drive charges.
bool ship_flying(const ShipState& ship);
/// The same for each of the two, as shown to the player.
bool engines_indicator(const ShipState& ship);
bool pilot_indicator(const ShipState& ship);

/// In units of the drive's timer per game tick.
double engine_speed(const ShipState& ship, bool boosted = false);
/// Charges for that many game seconds; at once where it is `safe`, or when there is no fuel to jump with.
void tick(ShipState& ship, double seconds, bool safe, bool boosted = false);
}
