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
#include "hud/tooltip_service.h"
#include "profile/game_options.h"
#include "profile/profile_slots.h"
#include "profile/save_game.h"
#include "run_screens/input_profile.h"
#include "title/game_start.h"
#include "title/hangar_switches.h"
#include "title/hangar_view.h"
#include "title/menu_switches.h"
#include "title/profile_view.h"
#include "title/start_route.h"
#include "title/stats_view.h"
#include "title/title_menu.h"

#include <utility>

namespace {
bool setup_was_shown = false; // `--data-setup` forces it once, missing data each time

/// An archive is only unpacked where data is missing, or where the player insists.
void tell_of_unused_archive() {
    static bool told = false;
    if (varn_data().root().empty() || setup_was_shown || !command_line().has_prefix("--varn-dat=")) return;
    if (!std::exchange(told, true))
        log_warning("--varn-dat= is not used: there is game data in %s. To unpack the archive all the same, add "
                    "--data-setup.",
                    varn_data().root());
}
}

void TitleScene::entered() {
    fill_parent();
    if (go_elsewhere()) return;
    if (FrameHost::top_scene(*tree()) == this && !command_line().has("--demo-profile")) {
        game_options().persist = true;
        game_options().apply();
        profile_slots().start();
    }
    add_views();
    music().open_main_menu();
    apply_menu_switches(*records_, *profiles_);
    apply_hangar_switches(*title_, *hangar_);
    show_screen();
    // Of a game that begins at once the game takes the picture.
    if (title_->pending != TitleState::Command::START)
        answer_screenshot_switch(*this, 1, [title = title_] {
            return title->screen == TitleState::Screen::MENU
                       ? " screen=menu"
                       : formatted(" screen=hangar ship=%s name=%s", title->run_setup().ship, title->ship_name);
        });
}

void TitleScene::add_views() {
    for (const std::string_view word : command_line().values("--input=")) game_start().input_mode = input_mode_of(word);
    title_ = std::make_shared<TitleState>();
    title_->profile_unlocked = [](int ship, int type) { return player_profile().is_unlocked(ship, type); };
    const auto input = std::make_shared<InputProfile>(game_start().input_mode);
    input->title = [title = title_](const TitleIntent& intent) { return title->apply(intent); };
    input->title_ship_type = [title = title_] { return title->ship_type; };
    tooltips().touch = input->is_touch();
    tooltips().hud_blocked = false;

    menu_ = &add<TitleMenu>();
    menu_->campaign_wanted.connect(*this, [this] { title_->apply({TitleIntent::MENU_NEW_GAME}); });
    profiles_ = &menu_->insert(std::make_shared<ProfileView>(), 0); // below the menu's own windows
    profiles_->changed.connect(*menu_, [menu = menu_] { menu->lay_out(); });
    hangar_ = &add<HangarView>(title_, input, current_trophies());
    hangar_->visible = false;
    records_ = &add<StatsView>([title = title_](int ship, int type) { return title->unlocked(ship, type); }, input);
    menu_->records_wanted.connect(*records_, [records = records_] { records->open(); });
    if (std::exchange(game_start().open_hangar, false)) title_->open_hangar();
}

void TitleScene::update(double) {
    if (!title_) return;
    obey(std::exchange(title_->pending, TitleState::Command::NONE));
    show_screen();
}

void TitleScene::obey(TitleState::Command command) {
    if (command != TitleState::Command::START) return;
    save_game().remove(); // the menu has asked
    begin_campaign(title_->run_setup());
    FrameHost::change_scene(*tree(), std::string(GAME_SCENE));
}

void TitleScene::show_screen() {
    const bool in_hangar = title_->screen == TitleState::Screen::HANGAR;
    if (in_hangar && !hangar_->visible) hangar_->refresh();
    hangar_->visible = in_hangar;
    menu_->visible = !in_hangar;
}

bool TitleScene::go_elsewhere() {
    const bool is_top = FrameHost::top_scene(*tree()) == this;
    const std::string_view scene = start_route({.args = command_line().args(),
                                                .has_data = !varn_data().root().empty(),
                                                .may_force_setup = is_top && !setup_was_shown,
                                                .autobattle_built_in = build_config().is_on("varn/autobattle/start")});
    if (scene != SETUP_SCENE) tell_of_unused_archive();
    if (scene.empty()) return false;
    if (!scenes().has(scene)) {
        log_warning("the scene \"%s\" is not built yet: here is the title", scene);
        return false;
    }
    setup_was_shown = setup_was_shown || scene == SETUP_SCENE;
    FrameHost::change_scene(*tree(), std::string(scene));
    return true;
}
