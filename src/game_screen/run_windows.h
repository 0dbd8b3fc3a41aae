// The windows of a run over the battle.
#pragma once

class GameScreen;

/// Makes them, hidden, above the HUD. Only in a run.
void add_run_windows(GameScreen& screen);
