// What a sensible player does more often than other things.
#pragma once

#include "control_list.h"

#include <vector>

class Rng;

/// One of them, which must not be empty.
const ScreenControl& choose(const std::vector<ScreenControl>& controls, Rng& rng);
