// What the profile sums up of all runs that are over.
#pragma once

#include "profile/profile_records.h"
#include "run/run_end.h"

#include <string_view>

class RunState;

/// What profiles call the end of a run. One that goes on was given up.
constexpr std::string_view result_word(RunEnd end) {
    return end == RunEnd::NONE ? "abandoned" : end == RunEnd::VICTORY ? verdict(end) : word(end);
}

void add_closed_run(ProfileExtra& extra, const RunState& run);
