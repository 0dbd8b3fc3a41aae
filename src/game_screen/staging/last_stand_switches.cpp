#include "game_screen/staging/run_switches.h"
#include "run/events/dialog_answers.h"
#include "run/last_stand/flagship_fight.h"
#include "run/last_stand/last_stand.h"
#include "run/run_state.h"

#include <algorithm>

namespace {
using Staged = const StagedRun&;
using Value = const SwitchValue&;

/// Goes to the last sector and plays this many turns of the flagship, which needs two for each beacon.
void play_turns(Staged staged, Value times) {
    constexpr int MAX_TURNS = 100; // the flagship has reached the base by then
    LastStand::skip_to_sector(staged.run);
    for (int left = std::min(times.number(), MAX_TURNS); left > 0; --left) LastStand::update_boss(staged.run);
}

/// Makes the flagship use its power surge after half a second.
void surge_soon(Staged staged, Value) {
    constexpr double SECONDS_LEFT = 0.5;
    if (!LastStand::active(staged.run)) return;
    BossState& boss = *staged.run.boss;
    boss.power_time = boss.power_goal - SECONDS_LEFT;
}

void win(Staged staged, Value) {
    if (!LastStand::active(staged.run)) return;
    answer_dialogs(staged.run);
    staged.run.boss->won = true;
    LastStand::win(staged.run);
}

void wait_on_map(Staged staged, Value) {
    if (!LastStand::active(staged.run)) return;
    answer_dialogs(staged.run);
    staged.run.map_open = true;
    LastStand::wait(staged.run);
}

const RunSwitch SWITCHES[] = {
    {"--last-stand", [](Staged staged, Value) { LastStand::skip_to_sector(staged.run); }},
    {"--boss-stage=", [](Staged staged, Value stage) { LastStand::skip_to_stage(staged.run, stage.number()); }},
    {"--boss-turns=", play_turns},
    {"--boss-surge", surge_soon},
    {"--boss-victory", win},
    {"--boss-wait", wait_on_map},
    {"--credits-scroll=", [](Staged staged, Value y) { staged.run.credits_scroll = y.real(); }},
};
}

std::span<const RunSwitch> last_stand_switches() { return SWITCHES; }
