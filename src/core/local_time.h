// The date and time in the player's time zone.
#pragma once

#include <string>

/// The current local time in a format of `strftime`, such as "%Y-%m-%d %H:%M:%S".
std::string local_time(const char* format);
