// Ends the process when a run that should only take a picture hangs, so that whoever takes many goes on.
#pragma once

#include <optional>

/// Seconds after which a screenshot run counts as hung; none for all other runs.
std::optional<double> screenshot_time_limit();

/// At once and without saving anything, whatever the program is caught in then.
void end_process_after(double seconds);
