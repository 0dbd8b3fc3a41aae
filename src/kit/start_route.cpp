#include "kit/start_route.h"

#include "core/command_line.h"

#include <algorithm>

namespace {
bool has(const std::vector<std::string>& args, std::string_view wanted) {
    return std::find(args.begin(), args.end(), wanted) != args.end();
}
}

bool skips_menu(const std::vector<std::string>& args) {
    const bool wants_menu = std::any_of(args.begin(), args.end(), [](std::string_view arg) {
        return arg == "--menu"_switch || arg.starts_with("--menu-") || arg.starts_with("--hangar");
    });
    // Neutral switches, such as "--mute", make sense in the menu too. All others are meant for the game.
    const bool has_game_switch = !std::all_of(args.begin(), args.end(), is_neutral_switch);
    return has_game_switch && !wants_menu;
}

std::string_view start_route(const StartSituation& now) {
    if (!now.has_data || (now.may_force_setup && has(now.args, "--data-setup"_neutral_switch))) return SETUP_SCENE;
    if (now.autobattle_built_in || has(now.args, "--autobattle"_switch)) return AUTOBATTLE_SCENE;
    return skips_menu(now.args) ? GAME_SCENE : "";
}
