#include "gamedata/system_info.h"
#include "support/game_data.h"

#include <doctest/doctest.h>

TEST_CASE("a system's prices and limits come from the last file that names it") {
    const GameData game{
        {"data/blueprints.xml", R"(<systemBlueprint name="shields"><title>Shields</title>
<startPower>2</startPower><maxPower>8</maxPower><upgradeCost><level>60</level><level> 25 </level></upgradeCost></systemBlueprint>
<systemBlueprint name="shields"><maxPower>99</maxPower></systemBlueprint>
<systemBlueprint name="doors"><maxPower>3</maxPower></systemBlueprint>)"},
        {"data/dlcBlueprints.xml", R"(<systemBlueprint name="doors"><maxPower>4</maxPower></systemBlueprint>)"}};
    const SystemInfo& shields = system_info("shields");
    CHECK(shields.costs == std::vector<int>{60, 25});
    CHECK(shields.max == 8);
    CHECK(shields.start == 2);
    CHECK(system_info("doors").max == 4);
    CHECK(system_info("nothing").start == 1);

    CHECK(start_level("shields", 20) == 8);
    CHECK(start_level("shields", 0) == 1);
    CHECK(start_level("nothing", 20) == 20);
}
