#include "game_screen/run_flow.h"

#include "battle/ship_view.h"
#include "battle/space.h"
#include "combat/combat.h"
#include "core/log.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"
#include "hud/hand/weapon_control.h"
#include "run/combat_outcome.h"
#include "run/goods/ship_management.h"
#include "run/run_frame.h"
#include "run/run_state.h"
#include "run_screens/confirm_window.h"
#include "ship/game_clock.h"
#include "ship/ship_state.h"
#include "ship/weapon_state.h"

#include <algorithm>
#include <utility>

namespace {
void pause_for_windows(GameScreen& screen) {
    bool& paused = screen.combat->paused;
    screen.run->modal() ? screen.pauses.begin(paused, PauseCause::WINDOW)
                        : screen.pauses.end(paused, PauseCause::WINDOW);
}

void show_windows(const GameScreen& screen) {
    const RunState& run = *screen.run;
    screen.focus_dim->visible =
        run.mgmt->open || run.store_open || run.map_open || run.choosing_sector || run.leave_crew_open;
    screen.leave_crew->visible = run.leave_crew_open;
}

/// The enemy jumps away, and is gone in the end, unless it is shot down on the way.
void show_escape(GameScreen& screen) {
    const std::optional<Encounter>& met = screen.run->enemy;
    if (!met || screen.victory_shown || !screen.has_enemy) return;
    ShipView& view = screen.enemy_space->view();
    if (!met->escaped) {
        if (view.jumps()) view.set_jump_frame(-1);
        return;
    }
    if (!view.jumps()) view.start_jump();
    view.set_jump_frame(std::clamp(ShipView::JUMP_TIME - met->jump_left, 0.0, ShipView::JUMP_TIME));
    if (met->jump_left > 0) return;

    screen.victory_shown = screen.enemy->jumping = true;
    for (const WeaponPtr& weapon : screen.ship->weapons) weapon->clear_target();
    screen.weapon_control->disarm();
    apply_view(screen);
    log_info("ENEMY ESCAPED: %s", screen.enemy->blueprint.name);
}
}

void RunFlow::step(double seconds) {
    ++steps_;
    step_seconds_ = seconds;
}

bool RunFlow::update(GameScreen& screen, double seconds) {
    const int steps = std::exchange(steps_, 0);
    if (jump_.running()) {
        jump_.update(screen, seconds);
        if (!jump_.running()) jump_on(screen);
        return false;
    }
    if (follow_run(screen)) return false;
    map_was_open_ = screen.run->map_open;
    screen.run->mgmt->update(*screen.run); // not while the ship jumps
    pause_for_windows(screen);
    show_windows(screen);
    // The end of a wait builds the screen anew, with all that lies above it.
    if (screen.run->map_open && screen.run->waiting() && !screen.menu_open()) screen.run->step_wait(seconds);
    let_run_pass(screen, steps);
    show_escape(screen);
    return true;
}

/// As many portions as the fight had, so that both keep pace in long frames. What is decided in one ends the frame: the
/// next would decide it again.
void RunFlow::let_run_pass(GameScreen& screen, int steps) const {
    RunState& run = *screen.run;
    const Combat& combat = *screen.combat;
    const double ticks = combat.paused || steps == 0 ? 0 : GameClock::factor(step_seconds_, combat.speed_level);
    CombatOutcome outcome = CombatOutcome::NONE;
    do {
        outcome = run_frame(run, *screen.combat, seconds_of(ticks));
    } while (--steps > 0 && ticks > 0 && outcome == CombatOutcome::NONE && !run.modal() &&
             screen.built_for == BuiltFor::now(run));
    if (outcome != CombatOutcome::NONE)
        log_info("combat outcome: %s, rewards %s", word(outcome), to_value(run.dialog_rewards).text());
}

/// The map opens while the ship still arrives: the player may be on the way to another beacon, whose event waits there.
void RunFlow::jump_on(GameScreen& screen) {
    map_was_open_ = true;
    follow_run(screen);
    map_was_open_ = false;
}

bool RunFlow::follow_run(GameScreen& screen) {
    const BuiltFor now = BuiltFor::now(*screen.run);
    const BuiltFor& built = screen.built_for;
    const bool arrived = now.arrival != built.arrival;
    if (!arrived && now.enemy == built.enemy) return false;
    const bool jumped = arrived && now.arrival != screen.run->wait_arrival_serial;
    if (jumped && (map_was_open_ || now.sector != built.sector))
        jump_.start(screen);
    else
        screen.rebuild();
    return true;
}
