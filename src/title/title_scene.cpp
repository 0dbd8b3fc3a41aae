#include "title/title_scene.h"

#include "battle/music_director.h"
#include "core/build_config.h"
#include "core/command_line.h"
#include "core/log.h"
#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "engine/screenshot.h"
#include "engine/tree.h"
#include "gamedata/varn_data.h"
#include "profile/game_options.h"
#include "title/start_route.h"
#include "title/title_menu.h"

namespace {
bool setup_was_shown = false; // `--data-setup` forces it once, missing data each time
}

void TitleScene::entered() {
    fill_parent();
    if (go_elsewhere()) return;
    add<TitleMenu>();
    music().open_main_menu();
    if (FrameHost::top_scene(*tree()) == this && !command_line().has("--demo-profile")) {
        game_options().persist = true;
        game_options().apply();
    }
    answer_screenshot_switch(*this, 1, [] { return " screen=menu"; });
}

bool TitleScene::go_elsewhere() {
    const bool is_top = FrameHost::top_scene(*tree()) == this;
    const std::string_view scene = start_route({.args = command_line().args(),
                                                .has_data = !varn_data().root().empty(),
                                                .may_force_setup = is_top && !setup_was_shown,
                                                .autobattle_built_in = build_config().is_on("varn/autobattle/start")});
    if (scene.empty()) return false;
    if (!scenes().has(scene)) {
        log_warning("the scene \"%s\" is not built yet: here is the title", scene);
        return false;
    }
    setup_was_shown = setup_was_shown || scene == SETUP_SCENE;
    FrameHost::change_scene(*tree(), std::string(scene));
    return true;
}
