// Shows the windows over a battle as large as fingers need them.
#pragma once

class GameScreen;

/// All of them, also those that are hidden. Tooltips grow with the topmost that is seen.
void fit_windows(GameScreen& screen);
