#include "game_screen/battle_switches.h"

#include "core/command_line.h"
#include "core/format.h"
#include "engine/screenshot.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"
#include "ship/ship_state.h"
#include "ship/trace.h"

namespace {
constexpr double SCREENSHOT_WAIT = 0.5; // seconds

std::string picture_note(const GameScreen& screen) {
    return formatted(" player hull=%d enemy=%d missiles=%d", screen.ship->hull, screen.enemy->hull,
                     screen.ship->missiles());
}
}

void apply_battle_switches(GameScreen& screen) {
    if (command_line().has("--log")) Trace::verbose = true;
    screen.single_view = screen.single_view || command_line().has("--single");
    screen.showing_enemy = screen.showing_enemy || command_line().has("--enemy");
    apply_view(screen);
    answer_screenshot_switch(screen, SCREENSHOT_WAIT, [&screen] { return picture_note(screen); });
}
