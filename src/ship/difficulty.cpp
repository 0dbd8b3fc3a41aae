#include "ship/difficulty.h"

#include "core/services.h"

namespace {
struct ChosenDifficulty {
    Difficulty level = Difficulty::NORMAL;
};
}

Difficulty difficulty() { return service<ChosenDifficulty>().level; }
void set_difficulty(Difficulty level) { service<ChosenDifficulty>().level = level; }
