// The player's own crew as the ship screen lists them: how many there may be, their names, and sending one away.
#pragma once

#include "ship/crew/crew_member.h"

#include <string>
#include <string_view>
#include <vector>

class ShipState;

namespace CrewRoster {
inline constexpr int MAX_CREW = 8;
inline constexpr int MAX_NAME = 15; // characters
/// Boxes of the crew tab: one too many must be seen to be sent away.
inline constexpr int BOXES = MAX_CREW + 1;

std::vector<CrewPtr> members(const ShipState& ship);
/// With those who are over there, or wait for a new body: they come back.
std::vector<CrewPtr> everybody(const ShipState& ship);
bool is_over_capacity(const ShipState& ship);
/// Somebody has to stay.
bool can_dismiss(const ShipState& ship);
/// The full name; what `CrewMember::display_name` shows when there is none.
std::string long_name(const CrewMember& who);
/// False when nothing is left of the text without the blanks around it.
bool rename(CrewMember& who, std::string_view text);
/// The member is gone for good; no bay clones it.
bool dismiss(ShipState& ship, const CrewPtr& who);
}
