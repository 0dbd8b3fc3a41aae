#include "run/upgrade_session.h"
#include "core/random.h"
#include "run/run_store.h"
#include "run/ship_generator.h"
#include "support/game_data.h"

#include <doctest/doctest.h>

TEST_CASE("a system's prices and limits come from the last file that names it") {
    const GameData game{
        {"data/blueprints.xml", R"(<systemBlueprint name="shields"><title>Shields</title>
<startPower>2</startPower><maxPower>8</maxPower><upgradeCost><level>60</level><level> 25 </level></upgradeCost></systemBlueprint>
<systemBlueprint name="shields"><maxPower>99</maxPower></systemBlueprint>
<systemBlueprint name="doors"><maxPower>3</maxPower></systemBlueprint>)"},
        {"data/dlcBlueprints.xml", R"(<systemBlueprint name="doors"><maxPower>4</maxPower></systemBlueprint>)"}};
    const SystemInfo& shields = UpgradeSession::system_info("shields");
    CHECK(shields.costs == std::vector<int>{60, 25});
    CHECK(shields.max == 8);
    CHECK(shields.start == 2);
    CHECK(UpgradeSession::system_info("doors").max == 4);
    CHECK(UpgradeSession::system_info("nothing").start == 1);

    CHECK(ShipGenerator::start_level("shields", 20) == 8);
    CHECK(ShipGenerator::start_level("shields", 0) == 1);
    CHECK(ShipGenerator::start_level("nothing", 20) == 20);
}

TEST_CASE("rare goods are drawn less often, those without rarity never") {
    RarityTable table;
    table["often"] = 1;
    table["seldom"] = 5;
    table["never"] = 0;
    Rng rng(7);
    int often = 0;
    int seldom = 0;
    for (int i = 0; i < 6000; ++i) {
        const std::string drawn = RunStore::pick_weighted(table, rng);
        often += drawn == "often";
        seldom += drawn == "seldom";
    }
    CHECK(often + seldom == 6000);
    CHECK(seldom == doctest::Approx(1000).epsilon(0.15));

    const uint64_t state = rng.state();
    CHECK(RunStore::pick_weighted({}, rng).empty());
    CHECK(rng.state() == state);
}
