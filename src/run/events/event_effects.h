// What events do to a run. Some of it happens as soon as an event is shown, the rest once the player has chosen.
//
// A new effect is
// - a field of `EventRecord` with a line in its `fields`;
// - a line in `ElementReader` (event_builder.cpp), which reads it from the game data, and one in `has_effects` there:
//   without that, an event that has no text does nothing;
// - what it does, in one of the first two functions below;
// - a row for the player, from `on_showing` or `RunState::event_rewards`, with its words in run_screens/event_outcome.cpp.
#pragma once

#include "run/events/dialog_record.h"

#include <string>
#include <vector>

class RunState;

namespace EventEffects {
/// Hazards, ships, damage, boarders, quests and all else that waits for no answer. Answers the rows of what happened to
/// the ship; notes for the player join the event's text.
std::vector<RewardRow> on_showing(RunState& run, EventRecord& event);
/// Goods, items, crew, upgrades and systems.
void on_choosing(RunState& run, const EventRecord& event);
/// By how many levels the upgrade would raise the ship's system, and what the player is told of it.
RewardRow upgrade_row(const RunState& run, const SystemUpgrade& upgrade);
/// Below the text, after an empty line.
void add_note(std::string& text, const std::string& note);
}
