// What the player does for the run while a battle is on the screen: its keys, and its buttons on the command bar.
#pragma once

class GameScreen;
struct InputEvent;

/// Only in a run. Whether the event is used up.
bool use_for_run(GameScreen& screen, const InputEvent& event);
