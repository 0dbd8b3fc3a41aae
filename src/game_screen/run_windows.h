// The windows of a run over the battle.
#pragma once

class GameScreen;

/// Makes them, hidden, above the HUD. Only in a run.
void add_run_windows(GameScreen& screen);
/// Those that the run has open, in a frame that has asked its pieces already. To be called when all pieces are there.
void show_run_windows(const GameScreen& screen);
