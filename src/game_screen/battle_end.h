// When a battle is over: the enemy's wreck has gone to pieces, or the player's has, or nobody of the crew is left.
#pragma once

class GameScreen;

/// Each frame. A single battle then shows its end box; in a run the windows of the run follow.
void check_battle_end(GameScreen& screen);
