// One frame of a run beside its fight, in the order that its rules need. The game screen calls it, and so does a
// campaign without a window:
//
//     combat.step(delta);
//     const CombatOutcome outcome = run_frame(run, combat, seconds);
#pragma once

class Combat;
class RunState;
class ShipState;
enum class CombatOutcome;
enum class RunEnd;

/// Nobody is left to fly the player's ship, or nothing to fly. `NONE` while there is hope.
RunEnd defeat(const Combat& combat, const ShipState& ship);

/// `seconds` of game time, 0 while the fight is paused. Answers like `RunState::check_combat`. Ends the run when
/// the player's crew or ship is lost.
CombatOutcome run_frame(RunState& run, Combat& combat, double seconds);
