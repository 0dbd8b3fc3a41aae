#include "core/text.h"
#include "game_screen/staging/run_switch_table.h"
#include "run/events/dialog_answers.h"
#include "run/last_stand/flagship_fight.h"
#include "run/last_stand/last_stand.h"
#include "run/run_state.h"

#include <algorithm>
#include <array>

namespace {
void play_turns(const RunHands& hands, std::string_view times) {
    constexpr int MOST = 100; // far beyond the fall of the base
    LastStand::skip_to_sector(hands.run);
    for (int left = std::min(parse_int(times), MOST); left > 0; --left) LastStand::update_boss(hands.run);
}

void surge_soon(const RunHands& hands, std::string_view) {
    constexpr double SECONDS = 0.5;
    if (LastStand::active(hands.run)) hands.run.boss->power_time = hands.run.boss->power_goal - SECONDS;
}

void win(const RunHands& hands, std::string_view) {
    if (!LastStand::active(hands.run)) return;
    answer_dialogs(hands.run);
    hands.run.boss->won = true;
    LastStand::win(hands.run);
}

void wait_on_map(const RunHands& hands, std::string_view) {
    if (!LastStand::active(hands.run)) return;
    answer_dialogs(hands.run);
    hands.run.map_open = true;
    LastStand::wait(hands.run);
}
}

std::span<const RunSwitch> last_stand_switches() {
    static constexpr std::array SWITCHES{
        RunSwitch{"--last-stand",
                  [](const RunHands& hands, std::string_view) { LastStand::skip_to_sector(hands.run); }},
        RunSwitch{"--boss-stage=",
                  [](const RunHands& hands, std::string_view stage) {
                      LastStand::skip_to_stage(hands.run, parse_int(stage));
                  }},
        RunSwitch{"--boss-turns=", play_turns},
        RunSwitch{"--boss-surge", surge_soon},
        RunSwitch{"--boss-victory", win},
        RunSwitch{"--boss-wait", wait_on_map},
        RunSwitch{"--credits-scroll=",
                  [](const RunHands& hands, std::string_view y) { hands.run.credits_scroll = parse_real(y); }},
    };
    return SWITCHES;
}
