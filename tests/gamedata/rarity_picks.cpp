#include "gamedata/rarity_picks.h"
#include "core/random.h"

#include <doctest/doctest.h>

TEST_CASE("rare goods are drawn less often than common ones, and goods of rarity 0 never") {
    RarityTable table;
    table["often"] = 1;
    table["seldom"] = 5;
    table["never"] = 0;
    Rng rng(7);
    int often = 0;
    int seldom = 0;
    for (int i = 0; i < 6000; ++i) {
        const std::string drawn = pick_weighted(table, rng);
        often += drawn == "often";
        seldom += drawn == "seldom";
    }
    CHECK(often + seldom == 6000);
    CHECK(seldom == doctest::Approx(1000).epsilon(0.15));

    const uint64_t state = rng.state();
    CHECK(pick_weighted({}, rng).empty());
    CHECK(rng.state() == state);
}
