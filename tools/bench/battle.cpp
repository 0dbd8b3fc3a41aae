// A full battle of two typical ships, both commanded by the AI, must run at least 1,000 times as fast as real time on
// one core. `game_seconds` in the output is this factor.
#include "combat/combat.h"
#include "combat/crew_ai.h"
#include "ship/ship_state.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

namespace {
constexpr double STEP = 1.0 / 60; // seconds
constexpr double LONGEST = 120;   // seconds after which a battle is stopped

/// Plays a battle and returns its length in game seconds.
double play(uint64_t seed) {
    global_rng().set_seed(seed);
    Combat combat;
    const auto left = std::make_shared<ShipSpace>(ShipState::create("PLAYER_SHIP_FED", PLAYERS));
    const auto right = std::make_shared<ShipSpace>(ShipState::create("REBEL_FAT", ENEMIES));
    if (left->ship->layout.rooms.empty()) throw std::runtime_error("run this in the project's folder: no sample data");
    left->ship->ai_driven = true;
    combat.add_space(left, right);
    combat.add_space(right, left);
    combat.add_ai(*left->ship);                // the enemy has one already
    for (Fighter& fighter : combat.fighters) { // the AI commands the crews of both ships, too
        fighter.crew_ai->ai_on = true;
        fighter.crew_ai->all_ai = true;
    }
    double seconds = 0;
    while (seconds < LONGEST && !left->ship->destroyed_done() && !right->ship->destroyed_done()) {
        combat.step(STEP);
        seconds += STEP;
    }
    return seconds;
}

void full_battle(benchmark::State& state) {
    setenv("VARN_DATA", "sample/varn-data", 0);
    double seconds = 0;
    uint64_t seed = 0;
    for (auto _ : state) seconds += play(++seed);
    state.counters["game_seconds"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
}
BENCHMARK(full_battle)->Unit(benchmark::kMillisecond);
}
