// The command line's hand in a new run: it takes the run to a situation that somebody wants to see, and prints what came
// of it.
#pragma once

#include <memory>
#include <string_view>

class RunState;

/// One switch after the other, as they were given.
void apply_run_switches(const std::shared_ptr<RunState>& run);
bool is_run_switch(std::string_view argument);
