#include "support/game_data.h"

#include "gamedata/event_db.h"
#include "gamedata/varn_font.h"

#include <doctest/doctest.h>

TEST_CASE("the sample data gives a ship with rooms, weapons with art, crew with names and texts in its fonts") {
    const SampleData sample;
    VarnData& data = varn_data();
    const ShipBlueprint ship = data.ship_blueprint("TEST_SHIP_ALL");
    REQUIRE(ship.valid());
    const ShipLayout plan = data.ship_layout(ship.layout);
    for (const SystemEntry& system : ship.systems) CHECK(size_t(system.room) < plan.rooms.size());
    CHECK_FALSE(data.weapon_mounts(ship.layout).empty());

    const WeaponBlueprint laser = data.weapon_blueprint("LASER_BURST_2");
    REQUIRE(laser.valid());
    CHECK(laser.title != "LASER_BURST_2");
    CHECK(data.crew_colors("human").size() > 0);
    CHECK(data.font(12) != nullptr);
    CHECK(data.text_width(12, "Shields") > 20);
    CHECK(data.text("data/blueprints.xml").size() > 1000);
}
