#include "game_screen/battle_end.h"

#include "combat/combat.h"
#include "core/log.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"
#include "run/run_state.h"
#include "run_screens/end_box.h"
#include "ship/ship_state.h"

namespace {
/// The text id of why the player has lost; empty while there is hope. A run judges that itself.
std::string defeat(const GameScreen& screen) {
    if (screen.run) return screen.run->over_cause;
    return std::string(ScoreKeeper::game_over_cause(!screen.combat->has_crew(true), screen.ship->destroyed_done()));
}

void lose(GameScreen& screen, const std::string& cause) {
    screen.game_over_shown = true;
    log_info("GAME OVER: %s", cause);
    if (!screen.run) screen.end_box->open(EndBox::Mode::GAME_OVER, cause);
}

/// In a run the event that follows comes from the run.
void win(GameScreen& screen) {
    screen.victory_shown = true;
    apply_view(screen); // without the enemy
    log_info("VICTORY: %s destroyed", screen.enemy->blueprint.name);
    if (!screen.run) screen.end_box->open(EndBox::Mode::VICTORY, "event_DESTROYED_DEFAULT_1_text");
}
}

void check_battle_end(GameScreen& screen) {
    if (screen.game_over_shown) return;
    if (const std::string cause = defeat(screen); !cause.empty()) return lose(screen, cause);
    if (!screen.victory_shown && screen.has_enemy && screen.enemy->destroyed_done()) win(screen);
}
