// Which plan holds, and for how long.
#pragma once

#include "touch/plan/plan.h"

#include <string>

class GameScreen;

/// All that a layout depends on, as a text: when it is another one, the HUD must be laid out again.
std::string layout_signature(const GameScreen& screen);

/// The plan of this kind of layout. Controls that would meet are smaller than wanted.
Plan plan_layout(Measures now);
