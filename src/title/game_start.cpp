#include "title/game_start.h"

#include "core/services.h"
#include "run/run_state.h"
#include "ship/difficulty.h"

GameStart& game_start() { return service<GameStart>(); }

void begin_run(const RunSetup& setup) {
    GameStart& start = game_start();
    start.run_mode = true;
    start.player_ship_name = setup.ship;
    start.run_setup = setup;
    set_difficulty(setup.difficulty);
    RunState::current().reset(); // or the game screen would continue the last run
}

void begin_battle() {
    GameStart& start = game_start();
    start.run_mode = false;
    start.begins_paused = true;
    start.run_setup.reset(); // `player_ship_name` stays: if there was a run, its ship fights this battle
    set_difficulty(Difficulty::NORMAL);
    RunState::current().reset();
}
