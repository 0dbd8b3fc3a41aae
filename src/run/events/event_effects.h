// What events do to a run. Some of it happens as soon as an event is shown, the rest once the player has chosen.
//
// A new effect is a field of `EventRecord` with a line in its `fields`. `ElementReader` (event_builder.cpp) reads it from
// the game data, one of the first two functions lets it happen, and `RunState::event_rewards` tells the player of it.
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
