#include "title/start_route.h"

#include <algorithm>

namespace {
/// Switches that say nothing about where to start. One that ends in "=" stands for all values.
constexpr std::string_view NEUTRAL_FLAGS[] = {
    "--input=", "--mute",          "--no-mods",     "--set=",       "--log",
    "--debug",  "--device-scale=", "--device-dpi=", "--data-setup", "--varn-dat="};

bool is_neutral(std::string_view arg) {
    return std::any_of(std::begin(NEUTRAL_FLAGS), std::end(NEUTRAL_FLAGS), [arg](std::string_view flag) {
        return flag.ends_with('=') ? arg.starts_with(flag) : arg == flag;
    });
}

bool has(const std::vector<std::string>& args, std::string_view flag) {
    return std::find(args.begin(), args.end(), flag) != args.end();
}
}

bool skips_menu(const std::vector<std::string>& args) {
    bool into_game = false;
    for (std::string_view arg : args) {
        if (arg == "--menu" || arg.starts_with("--menu-") || arg.starts_with("--hangar")) return false;
        if (arg.starts_with("--wait=")) continue;
        into_game = into_game || !is_neutral(arg); // a screenshot alone is one of the game
    }
    return into_game;
}

std::string_view start_route(const StartSituation& now) {
    if (!now.has_data || (now.may_force_setup && has(now.args, "--data-setup"))) return SETUP_SCENE;
    if (now.autobattle_built_in || has(now.args, "--autobattle")) return AUTOBATTLE_SCENE;
    return skips_menu(now.args) ? GAME_SCENE : "";
}
