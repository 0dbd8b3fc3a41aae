// What a sensible player does more often than other things.
#pragma once

#include "control_list.h"

#include <vector>

class Rng;

/// One of them, which must not be empty.
const Control& choose(const std::vector<Control>& controls, Rng& rng);
