// What sets each race apart from a human, whose values are the defaults.
#pragma once

#include <string_view>

struct RaceNumbers {
    double hp = 100;
    // Factors.
    double speed = 1;
    double repair = 1;
    double fire = 1.2; // of repair, in a burning room
    double damage = 1;
    double suffocation = 1;
    bool burns = true;
    bool breathes = true;
    bool telepathic = false;
    bool seals_rooms = false;
};

/// A race that nobody knows is like a human.
const RaceNumbers& race_numbers(std::string_view race);
