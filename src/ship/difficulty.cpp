#include "ship/difficulty.h"

namespace {
Difficulty current = Difficulty::NORMAL;
}

Difficulty difficulty() { return current; }
void set_difficulty(Difficulty level) { current = level; }
