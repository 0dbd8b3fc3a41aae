// The trace of a fight: one line for each thing worth knowing, with its game time. Silent unless somebody switched it
// on.
#pragma once

#include "core/format.h"
#include "core/services.h"

namespace Trace {
struct State {
    bool on = false;
    double game_time = 0; // of the fight that steps now; it keeps it right
};
inline State& state() { return service<State>(); }
/// Ask first where a line is costly to make.
inline bool on() { return state().on; }

void print(std::string_view message);

/// Prints "[  1.25 s] message" while the trace is on.
template <class... Args>
void log(Format<std::type_identity_t<std::remove_cvref_t<Args>>...> format, const Args&... args) {
    if (on()) print(format_args(format.text, {FormatArg(args)...}));
}
}
