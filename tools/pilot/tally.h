// What all runs together have seen and used, and what they never reached.
#pragma once

#include <map>
#include <set>
#include <string>

/// Of the game's data, by name.
std::set<std::string> all_events();

struct Tally {
    // Names of controls; of goods in stores "buy weapon LASER_1".
    std::set<std::string> seen;
    std::set<std::string> used;
    std::set<std::string> events; // that were met
    std::map<std::string, int> ends;
    std::map<std::string, int> first_fights; // of newcomers on easy: how they ended

    void print(bool campaign) const;
};
