// The end of a run that was started for its pictures: takes them, says how the battle stands, and quits.
#pragma once

class GameScreen;

/// Nothing without `--screenshot=`.
void take_battle_pictures(GameScreen& screen);
