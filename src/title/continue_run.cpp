#include "title/continue_run.h"

#include "battle/music_director.h"
#include "engine/frame_host.h"
#include "profile/run_save.h"
#include "profile/save_game.h"
#include "run/run_state.h"
#include "ship/ship_state.h"
#include "title/game_start.h"
#include "title/start_route.h"

bool continue_run(Tree& tree) {
    const std::optional<Value> saved = save_game().read();
    const RunPtr run = saved ? RunSave::restore(*saved) : nullptr;
    if (!run) return false;
    save_game().set_aside();
    game_start().run_mode = true;
    game_start().player_ship_name = run->ship->blueprint.name;
    game_start().run_setup = RunSave::setup_of(*saved);
    RunState::current() = run;
    music().enter_sector(run->sector_desc);
    FrameHost::change_scene(tree, std::string(GAME_SCENE));
    return true;
}
