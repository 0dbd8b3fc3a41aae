// How hard the game is. One value for the process, set when a run or a battle starts.
#pragma once

enum class Difficulty { EASY = 0, NORMAL = 1, HARD = 2 };

Difficulty difficulty();
void set_difficulty(Difficulty level);
