// The program: makes the services and the window, shows the first scene, and runs frames until somebody quits.

#include "core/command_line.h"
#include "core/services.h"
#include "engine/frame_host.h"
#include "engine/tree.h"
#include "engine/window.h"
#include "gamedata/user_data_migration.h"
#include "gamedata/varn_data.h"
#include "mod/mods.h"
#include "ombrel/scenes.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

namespace {
/// A frame never counts for more, so that a game which was held up (a laptop asleep, a debugger) goes on where it was.
constexpr double LONGEST_FRAME = 0.25; // seconds

/// In this order: the player's files must lie in their place before anybody reads them, and mods meet all other
/// services.
void make_game_services(Services& services, bool has_display) {
    services.make<UserDataMigration>(has_display);
    services.make<Hooks>();
    services.make<VarnData>();
    services.make<Settings>();
    services.make<Mods>().start();
}

int run(Tree& tree) {
    using Clock = std::chrono::steady_clock;
    tree.close_asked.connect(tree.root(), [&tree] { tree.quit(); });
    auto last = Clock::now();
    while (!tree.quitting()) {
        tree.window().poll(tree);
        const auto now = Clock::now();
        tree.frame(std::min(std::chrono::duration<double>(now - last).count(), LONGEST_FRAME));
        last = now;
    }
    return tree.exit_code();
}
}

int main(int count, char** args) {
    Services services;
    services.make<CommandLine>(count, args);
    const auto window = open_window("Ombrel");
    if (!window) return 1;
    if (!window->has_display() && !command_line().has_prefix("--screenshot=")) {
        std::fputs("Ombrel found no display to show itself on.\n", stderr);
        return 1;
    }
    make_game_services(services, window->has_display());
    add_all_scenes();
    Tree tree(*window);
    tree.root().add<FrameHost>();
    return run(tree);
}
