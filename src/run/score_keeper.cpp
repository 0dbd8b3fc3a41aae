#include "run/score_keeper.h"

#include "core/numbers.h"
#include "run/run_profile.h"

#include <algorithm>

namespace {
constexpr int POINTS_PER_SHIP = 20;
constexpr int POINTS_PER_BEACON = 10;
constexpr std::array<double, 3> MULTIPLIER{1.0, 1.25, 1.5}; // by difficulty

int clamped_difficulty(int level) { return std::clamp(level, 0, int(MULTIPLIER.size()) - 1); }
}

void ScoreKeeper::reset(int difficulty_level) {
    current.fill(0);
    sector = 1;
    difficulty = clamped_difficulty(difficulty_level);
    victory = false;
    saved = false;
}

void ScoreKeeper::add(Stat stat, int amount) {
    current[stat] = clamped_sum(current[stat], amount);
    if (track_profile) run_profile().add_total(stat, amount);
}

void ScoreKeeper::add_scrap_collected(int amount) {
    if (amount > 0) add(SCRAP, amount);
}

double ScoreKeeper::multiplier(int difficulty_level) {
    return MULTIPLIER[size_t(clamped_difficulty(difficulty_level))];
}

int ScoreKeeper::formula(int ships, int beacons, int scrap, int difficulty_level) {
    const double points = double(POINTS_PER_SHIP) * ships + double(POINTS_PER_BEACON) * beacons + scrap;
    return truncated(float(points * multiplier(difficulty_level))); // `float`, like the scores already in profiles
}
