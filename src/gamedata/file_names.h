// Which files lie in a folder of game data, and how their names are written there.
#pragma once

#include "gamedata/text_map.h"

#include <string>
#include <vector>

/// The files below a folder by their paths: those right in it before those of its folders, down to so many levels. A
/// folder right below it may be a link, to another disk say; deeper down links could lead round in circles.
std::vector<std::string> files_below(const std::string& folder, int levels = 32);

/// The same files by their paths in lower case: old programs and some disks write names as they like.
TextMap<std::string> files_in_any_case(const std::string& folder, int levels = 32);
