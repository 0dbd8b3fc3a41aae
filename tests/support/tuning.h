// The campaign's numbers and names, for tests that need others than the program's own. The next test has the usual ones.
#pragma once

#include "gamedata/run_tuning.h"

inline RunTuning& test_tuning() { return const_cast<RunTuning&>(run_tuning()); }
