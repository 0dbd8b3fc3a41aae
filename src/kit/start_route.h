// Where a start of the program leads.
#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The doors that the title knows (see `engine/scenes.h`).
inline constexpr std::string_view SETUP_SCENE = "data_setup";
inline constexpr std::string_view AUTOBATTLE_SCENE = "autobattle";
inline constexpr std::string_view GAME_SCENE = "game";

struct StartSituation {
    std::vector<std::string> args; // the user's switches
    bool has_data = false;         // usable game data was found
    /// `--data-setup` counts: it did not yet in this process, and the title is the top scene.
    bool may_force_setup = false;
    bool autobattle_built_in = false;
};

/// The scene to go to; empty for the title's own menu.
std::string_view start_route(const StartSituation& now);

/// Whether the switches lead past the menu, straight into the game.
bool skips_menu(const std::vector<std::string>& args);
