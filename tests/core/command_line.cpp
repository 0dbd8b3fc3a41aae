#include "core/command_line.h"

#include "core/log.h"

#include <doctest/doctest.h>

TEST_CASE("the user's switches are those after the separator, or all") {
    const char* with[] = {"ombrel", "--engine", "--", "--mute"};
    const char* without[] = {"ombrel", "--mute"};
    CHECK(CommandLine(4, with).args() == std::vector<std::string>{"--mute"});
    CHECK(CommandLine(2, without).args() == std::vector<std::string>{"--mute"});
    CHECK(CommandLine(0, nullptr).args().empty());
}

TEST_CASE("a switch that is no number warns and leaves the default") {
    LogCapture log;
    const CommandLine line({"--seed=1", "--seed=7", "--speed=fast"});
    CHECK(line.number("--seed=", 3) == 7);
    CHECK(line.values("--seed=").size() == 2);
    CHECK(log.lines().empty());
    CHECK(line.number("--speed=", 1.5) == 1.5);
    CHECK(log.has("--speed=fast: expected a number, using 1.5"));
}
