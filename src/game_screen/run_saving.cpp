#include "game_screen/run_saving.h"

#include "engine/tree.h"
#include "game_screen/game_screen.h"
#include "profile/profile_slots.h"
#include "profile/save_game.h"
#include "run/run_state.h"
#include "title/game_start.h"

bool save_run_now(const GameScreen& screen) {
    if (!screen.run) return true;
    // While the ship leaves, the screen still shows whom it met before.
    const bool up_to_date = screen.built_for == BuiltFor::now(*screen.run);
    SaveGame& file = save_game();
    const bool saved = file.save_run(*screen.run, up_to_date ? screen.combat.get() : nullptr, game_start().run_setup);
    profile_slots().save_current();
    return saved || file.last_error.empty();
}

void save_at_close(GameScreen& screen) {
    screen.tree()->close_asked.connect(screen, [&screen] { save_run_now(screen); });
    screen.tree()->sent_away.connect(screen, [&screen] { save_run_now(screen); });
}

void keep_run_copy(const GameScreen& screen) {
    if (screen.run) save_game().keep_copy(*screen.run, game_start().run_setup);
}
