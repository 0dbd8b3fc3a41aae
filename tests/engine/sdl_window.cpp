#include "engine/tree.h"
#include "engine/window.h"

#include <csignal>
#include <cstdlib>
#include <doctest/doctest.h>

TEST_CASE("closing the terminal of the program asks it to close, so that the player's campaign is saved") {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::signal(SIGHUP, SIG_DFL); // these tests may be meant to outlive their own terminal
    const auto window = open_window("test", {64, 64});
    REQUIRE(window);
    Tree tree(*window);
    int asked = 0;
    tree.close_asked.connect(tree.root(), [&asked] { ++asked; });
    std::raise(SIGHUP);
    window->poll(tree);
    window->poll(tree);
    CHECK(asked == 1);
}
