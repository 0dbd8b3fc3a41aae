// What the hunting fleet will do when the ship leaves its beacon, for whoever shows it beforehand.
#pragma once

class RunState;

namespace Pursuit {
/// Clouds lie over the whole sector: the fleet is slower.
bool in_nebula_sector(const RunState& run);
/// How far it will go, in map pixels; 0 without a fleet.
int next_move(const RunState& run);
}
