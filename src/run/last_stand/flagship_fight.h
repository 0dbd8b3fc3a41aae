// Meeting the flagship: three fights, the victory after the third, and the loss of the base.
#pragma once

#include "run/events/event_record.h"

#include <memory>
#include <string>
#include <vector>

struct Beacon;
class RunState;
class ShipState;
enum class CombatOutcome;

namespace LastStand {
/// What an arrival shows: at the flagship's beacon its next stage, which starts; elsewhere `event`.
EventPtr location_event(RunState& run, const Beacon& beacon, EventPtr event);
void start_stage(RunState& run);
/// None when the data has no such ship.
std::shared_ptr<ShipState> build_ship(RunState& run);
/// Judges a frame of the fight.
CombatOutcome check_combat(RunState& run, ShipState* flagship, double seconds);
/// Ends the run once the base has fallen.
void tick(RunState& run);

/// For a run that goes on from a save: nothing is won while the flagship, if it is there, is whole.
void check_victory(RunState& run, const ShipState* flagship);
/// Nothing can lose the run any more.
bool already_won(const RunState& run);
/// The flagship is gone and the sector free: the run ends as a victory.
void win(RunState& run);
void clear_boss(RunState& run);
/// Whom the credits thank.
std::vector<std::string> victory_crew_names(const RunState& run);

// Shortcuts for developers and tests, from wherever the run is.
void skip_to_sector(RunState& run);
/// Into the fight with the flagship, 1 to 3.
void skip_to_stage(RunState& run, int stage);
}
