// The trace of a fight: one line for each thing worth knowing, with its game time. Silent unless somebody switched it
// on.
#pragma once

#include <string_view>

namespace Trace {
extern bool verbose;
/// Game seconds of the fight that steps now; it keeps them right.
extern double game_time;

/// Prints "[  1.25 s] message" while `verbose` is set. Build costly messages only then.
void log(std::string_view message);
}
