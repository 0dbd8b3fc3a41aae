// Menus by keyboard.
#pragma once

#include <string>
#include <vector>

/// What an arrow key leads to: the next of the names, round and round. From none of them to the first or the last.
std::string next_choice(const std::vector<std::string>& names, const std::string& now, int step);
