// What stands where a plan has left room. Scenes that slide leave none.
#pragma once

#include "touch/plan.h"

/// What the pause is for is told where it covers no control, and no room if that is possible. It is larger where that
/// does not move it far.
void place_pause_text(const Measures& now, Plan& plan);
