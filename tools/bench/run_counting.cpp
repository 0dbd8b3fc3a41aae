// What statistics and achievements add to each step of a fight in a run: `counted` beside `uncounted`. A newcomer has
// all of them still to earn.
#include "profile/player_profile.h"
#include "profile/profile_tracker.h"
#include "ship/crew/crew_member.h"
#include "ship/weapon_state.h"
#include "support/voyage.h"

#include <benchmark/benchmark.h>

namespace {
void run_step(benchmark::State& state, bool counted) {
    const SampleData sample;
    const LogCapture quiet;
    follow_runs();
    player_profile() = PlayerProfile();
    Voyage voyage("PLAYER_SHIP_HARD");
    voyage.jump();
    voyage.meet();
    while (voyage.ship.own_crew().size() < 8) voyage.ship.add_crew("human", true);
    voyage.run->score.track_profile = counted;
    for (auto _ : state) voyage.fight->step(1.0 / 60);
}
}
BENCHMARK_CAPTURE(run_step, uncounted, false);
BENCHMARK_CAPTURE(run_step, counted, true);
