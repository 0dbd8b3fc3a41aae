// The hooks that a run raises.
#pragma once

#include "core/hooks.h"

#include <string>

class RunState;

/// The sector's level, counted from 0, and the name of its description. The final sector counts too.
inline constexpr Event<RunState&, int, const std::string&> sector_entered{"sector_entered"};
/// How it ended: "victory" when it was won.
inline constexpr Event<RunState&, const std::string&> run_ended{"run_ended"};
