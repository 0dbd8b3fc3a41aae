#include "game_screen/run_saving.h"

#include "engine/tree.h"
#include "game_screen/game_menus.h"
#include "game_screen/game_screen.h"
#include "profile/profile_slots.h"
#include "profile/save_game.h"
#include "run/run_state.h"
#include "run_screens/pause_menu_view.h"
#include "title/game_start.h"

bool save_run_now(const GameScreen& screen) {
    if (!screen.run) return true;
    // While the ship leaves, the screen still shows whom it met before.
    const bool up_to_date = screen.built_for == BuiltFor::now(*screen.run);
    SaveGame& file = save_game();
    file.save_run(*screen.run, up_to_date ? screen.combat.get() : nullptr, game_start().run_setup);
    if (!profile_slots().save_at_end() && file.last_error.empty()) file.last_error = "Your profile could not be saved.";
    return file.last_error.empty();
}

namespace {
/// When it fails, the player is told, or finds it said when they come back, and may free some space. Who closes the window
/// again leaves all the same.
void save_or_tell(GameScreen& screen) {
    std::string& problem = save_game().last_error;
    const bool was_told = !problem.empty();
    if (save_run_now(screen)) return;
    if (was_told) return problem.clear();
    open_menu(screen);
    screen.pause_menu->say(problem);
}
}

void save_at_close(GameScreen& screen) {
    screen.tree()->close_asked.connect(screen, [&screen] { save_or_tell(screen); });
    screen.tree()->sent_away.connect(screen, [&screen] { save_or_tell(screen); });
}

void keep_run_copy(const GameScreen& screen) {
    if (!screen.run) return;
    profile_slots().save_current(); // or what the campaign has won would be missing after a crash
    save_game().keep_copy(*screen.run, game_start().run_setup);
}
