// The switches of a run, by what they are about.
#pragma once

#include <span>
#include <string_view>

class InputProfile;
class RunState;

/// Whom a switch works on: the run itself, or the way in which a player clicks.
struct RunHands {
    RunState& run;
    InputProfile& input;
};

struct RunSwitch {
    std::string_view name; // ends with "=" when a value follows
    void (*act)(const RunHands& hands, std::string_view value);
};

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
/// Jumps there, and is done with what happens on the way. -1 when no such beacon can be reached.
enum class Wanted { SHIP, STORE };
int nearest_beacon(const RunState& run, Wanted wanted);
