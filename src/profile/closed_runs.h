// What the profile sums up of all runs that are over.
#pragma once

#include "profile/profile_records.h"

#include <string>

class RunState;

/// `result`: "victory", "abandoned", or the text id of what ended the run.
void add_closed_run(ProfileExtra& extra, const RunState& run, const std::string& result);
