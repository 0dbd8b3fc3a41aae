// How hard the game is. One value for the process, set when a run or a battle starts.
#pragma once

#include <cstddef>

enum class Difficulty { EASY = 0, NORMAL = 1, HARD = 2 };

/// Its place in tables by difficulty. Damaged saves may say anything.
constexpr size_t difficulty_index(Difficulty level) {
    return level <= Difficulty::EASY ? 0 : level >= Difficulty::HARD ? 2 : 1;
}

Difficulty difficulty();
void set_difficulty(Difficulty level);
