
// The jump drive: what it needs and how fast it charges.
#pragma once

class ShipState;

namespace VarnDrive {
/// Engines and piloting both work, and neither is hacked.
bool ship_flying(ShipState& ship);
}
