#include "core/command_line.h"

#include "core/log.h"

#include <doctest/doctest.h>

TEST_CASE("a mistyped switch and a stray path are named, the program's own switches are not") {
    const LogCapture log;
    warn_of_unknown_switches(
        {"--mute", "--seed=3", "--menu-options", "--power=engines@2", "--scrap=40", "--sandbox", "--hit-at=2"});
    CHECK(log.lines().empty());
    warn_of_unknown_switches({"--mut", "varn.dat"});
    CHECK(log.has("--mut: there is no such switch"));
    CHECK(log.has("varn.dat is not used: a data archive is named with --varn-dat="));
}
