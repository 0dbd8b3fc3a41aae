// The keys of a battle. Those for the crew are in `CrewControl::hotkey`, those for the windows of a run in
// `run_input.cpp`. The player reads of a new one in the main README.md and under "all_keys" in `data/text_ours.xml`;
// tooltips quote it from `TooltipText::Terms`.
#pragma once

class GameScreen;
struct InputEvent;

/// A key that went down. False when it means nothing here.
bool press_hotkey(GameScreen& screen, const InputEvent& event);
