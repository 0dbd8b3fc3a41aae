// When a ship's state is worth a warning.
#pragma once

class ShipState;

/// Too little air, for those who need it.
bool air_is_low(const ShipState& ship);
/// Shots pass: of a shield system that makes layers, less than one layer is left whole.
bool shields_critical(const ShipState& ship);
/// 0 for a sound hull, then 1, 2 and 3 from three, two and one quarter of it on.
int hull_band(const ShipState& ship);
