// Who joins the crew by an event, and who is lost.
#pragma once

#include "run/events/dialog_record.h"

#include <memory>

class CrewMember;
class RunState;

namespace EventCrew {
inline constexpr int MOST_AT_ONCE = 100; // that one event brings; no ship holds more
inline constexpr int MOST_INTRUDERS = 15;

/// Draws who will join, unless that is known: the dialog shows them before they come.
void prepare(RunState& run, EventRecord& event);
void join(RunState& run, const EventRecord& event);

/// The same member until the ship leaves this place; none when nobody can be lost.
std::shared_ptr<CrewMember> who_is_lost(RunState& run, const CrewChange& loss);
/// What a clone bay says to it becomes the run's `clone_text`.
void lose(RunState& run, const CrewChange& loss, const std::shared_ptr<CrewMember>& who);
/// Somebody waited in a clone bay that is gone: it joins the run's `clone_text`.
void lose_with_bay(RunState& run, CrewMember& who);
CrewReward reward_of(const CrewMember& who, bool lost);
CrewReward reward_of(const CrewPending& who);

/// How many came aboard.
int board(RunState& run, const EventBoarders& boarders);
/// Whether the crew member that quests wait for is aboard, from now on.
void look_for_named(RunState& run);
}
