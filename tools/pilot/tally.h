// Which controls were seen in all runs, and which of them were used.
#pragma once

#include <set>
#include <string>

struct Tally {
    std::set<std::string> seen;
    std::set<std::string> used;
};
