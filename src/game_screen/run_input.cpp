#include "game_screen/run_input.h"

#include "engine/input_event.h"
#include "game_screen/game_screen.h"
#include "hud/status/command_hud.h"
#include "kit/hud_layout.h"
#include "kit/input_mode.h"
#include "run/goods/ship_management.h"
#include "run/run_state.h"
#include "run_screens/confirm_window.h"
#include "run_screens/event_box.h"
#include "run_screens/input_profile.h"
#include "run_screens/ship/ship_screen.h"

namespace {
bool open_ship_screen(RunState& run, ShipManagement::Tab tab) { return run.apply({RunIntent::OPEN_SHIP_SCREEN, tab}); }

void answer_leave_crew(RunState& run, bool leave) { run.apply({RunIntent::LEAVE_CREW_CONFIRM, leave}); }

/// 1 to 9 count choices and pages, from 0; -1 for other keys.
int number_of(Key key) { return key >= Key('1') && key <= Key('9') ? int(key) - '1' : -1; }

bool press_number(GameScreen& screen, int number) {
    const RunState& run = *screen.run;
    if (number < 0) return false;
    if (screen.event_box->key(number)) return true;
    if (number > 1) return false;
    if (run.choosing_sector) {
        screen.input_profile->sector_key(number);
        return true;
    }
    if (run.store_open) screen.input_profile->store_page(number);
    return run.store_open;
}

/// The key that closes what lies on top.
bool press_close(GameScreen& screen, Key key) {
    const RunState& run = *screen.run;
    InputProfile& input = *screen.input_profile;
    const bool escape = key == Key::ESCAPE;
    if (escape && run.map_open) return input.close_map(), true;
    if (escape && run.choosing_sector) return input.close_sector_map(), true;
    if ((escape || key == Key::X) && run.store_open) return input.store_close(), true;
    if (escape && run.leave_crew_open) return answer_leave_crew(*screen.run, false), true;
    return false;
}

bool press_ship_key(GameScreen& screen, Key key) {
    RunState& run = *screen.run;
    if (key != Key::U && key != Key::C && key != Key::I) return false;
    if (run.mgmt->can_open(run))
        return open_ship_screen(run, key == Key::U   ? ShipManagement::UPGRADES
                                     : key == Key::C ? ShipManagement::CREW
                                                     : ShipManagement::EQUIPMENT);
    if (run.in_danger() && !run.modal()) screen.command_hud->danger_warning.start(); // as its button does
    return false;
}

/// Behind a window, and in a battle that the ship is leaving, keys mean nothing.
bool press_key(GameScreen& screen, Key key) {
    if (key == Key::F12) return false;
    if (press_number(screen, number_of(key)) || press_close(screen, key) || press_ship_key(screen, key)) return true;
    if (screen.run->modal()) return true;
    if (key == Key::J) return screen.input_profile->varn_button(), true;
    return screen.run_flow.jump().leaving() && key != Key::ESCAPE;
}

/// A press on the command bar.
bool press_command(GameScreen& screen, Vec2 at) {
    RunState& run = *screen.run;
    CommandHud& bar = *screen.command_hud;
    const Rect jump = by_touch() ? HudLayout::VARN_HIT : HudLayout::VARN_BARS;
    if (jump.contains(at)) return screen.input_profile->varn_button(), true;
    if (HudLayout::SHIP_HIT.contains(at) && run.mgmt->can_open(run))
        return open_ship_screen(run, ShipManagement::UPGRADES);
    if (HudLayout::SHIP_HIT.contains(at) && run.in_danger()) return bar.danger_warning.start(), true;
    if (bar.store_shown() && bar.store_hit().contains(at)) return screen.input_profile->store_open(), true;
    return false;
}

/// The question takes every button, also beside it.
bool press_leave_crew(GameScreen& screen, const InputEvent& event) {
    if (event.is_press(MouseButton::LEFT)) {
        const Vec2 at = screen.leave_crew->canvas_transform().inverse() * event.at;
        if (const std::optional<bool> leave = screen.leave_crew->click(at)) answer_leave_crew(*screen.run, *leave);
    }
    return event.kind != InputKind::MOTION;
}
}

bool use_for_run(GameScreen& screen, const InputEvent& event) {
    if (event.kind == InputKind::KEY && event.pressed && event.key != Key::F12 && screen.ship_screen->key(event))
        return true; // also a key that is held, for names
    if (event.kind == InputKind::KEY)
        return event.pressed && !event.repeat && !event.alt && press_key(screen, event.key);
    if (screen.run->leave_crew_open) return press_leave_crew(screen, event);
    return event.is_press(MouseButton::LEFT) && !screen.window_open() &&
           press_command(screen, screen.command_hud->hud_point(event.at));
}
