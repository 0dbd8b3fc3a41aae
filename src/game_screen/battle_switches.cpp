#include "game_screen/battle_switches.h"

#include "core/command_line.h"
#include "core/format.h"
#include "core/services.h"
#include "engine/screenshot.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"
#include "ship/ship_state.h"
#include "ship/trace.h"

#include <utility>

namespace {
constexpr double SCREENSHOT_WAIT = 0.5; // seconds

/// A run goes on when its screen is loaded again; a single battle begins anew, and its switches with it.
struct AppliedSwitches {
    bool once = false;
};

std::string picture_note(const GameScreen& screen) {
    return formatted(" player hull=%d enemy=%d missiles=%d", screen.ship->hull, screen.enemy->hull,
                     screen.ship->missiles());
}
}

void apply_battle_switches(GameScreen& screen) {
    if (std::exchange(service<AppliedSwitches>().once, true) && screen.run) return;
    if (command_line().has("--log")) Trace::verbose = true;
    screen.single_view = screen.single_view || command_line().has("--single");
    screen.showing_enemy = screen.showing_enemy || command_line().has("--enemy");
    apply_view(screen);
    answer_screenshot_switch(screen, SCREENSHOT_WAIT, [&screen] { return picture_note(screen); });
}
