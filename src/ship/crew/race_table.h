// Small tables of what differs between races, or between kinds of drones.
#pragma once

#include <cstddef>
#include <string_view>

struct RaceFactor {
    std::string_view race;
    double factor;
};

template <size_t N>
constexpr double race_factor(const RaceFactor (&table)[N], std::string_view race, double otherwise) {
    for (const RaceFactor& entry : table)
        if (entry.race == race) return entry.factor;
    return otherwise;
}
