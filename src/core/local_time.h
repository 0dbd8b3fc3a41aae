// The player's clock on the wall.
#pragma once

#include <string>

/// Now, in the form of `strftime`: "%Y-%m-%d %H:%M:%S".
std::string local_time(const char* form);
