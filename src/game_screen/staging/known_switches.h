// Switches that nobody reads are most often mistyped, and a game that starts all the same leaves the player puzzled.
#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Whether some part of the program reads this argument.
bool is_known_switch(std::string_view argument);
/// A warning for each argument that is not known.
void warn_of_unknown_switches(const std::vector<std::string>& arguments);
