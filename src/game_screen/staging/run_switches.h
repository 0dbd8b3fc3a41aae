// The command line's hand in a new run: it takes the run to a situation that somebody wants to see, and prints what came
// of it.
#pragma once

#include "game_screen/staging/switch_table.h"

#include <memory>

class InputProfile;
class RunState;

/// One switch after the other, as they were given.
void apply_run_switches(const std::shared_ptr<RunState>& run);

/// Whom a switch works on: the run itself, or the way in which a player clicks.
struct RunHands {
    RunState& run;
    InputProfile& input;
};
using RunSwitch = SwitchRow<const RunHands>;

/// Beacons, sectors and events.
std::span<const RunSwitch> voyage_switches();
/// What the ship has, and stores.
std::span<const RunSwitch> supply_switches();
/// What the beacon holds against the ship.
std::span<const RunSwitch> hazard_switches();
/// The last sector, its flagship and the victory.
std::span<const RunSwitch> last_stand_switches();

// For the lines that the switches print.
std::string_view yes_or_no(bool answer);
/// The name of the event that is shown, or "-".
std::string_view shown_event(const RunState& run);
enum class Wanted { SHIP, STORE };
/// -1 when no such beacon can be reached.
int nearest_beacon(const RunState& run, Wanted wanted);
