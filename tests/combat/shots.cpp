#include "support/fight.h"

#include <doctest/doctest.h>

namespace {
const ShipDrawing GUNSHIP{.systems = {{.id = "weapons", .power = 4}}, .more = weapons({"GUN"})};
const ShipDrawing HULK{.rooms = {"aabb", "aabb"}};
}

TEST_CASE("a shot leaves its own ship's space, enters the other's and strikes the room it was aimed at") {
    Fight fight(GUNSHIP, HULK, gun("GUN", "<damage>2</damage>"));
    fight.aim(0, 1);
    fight.run(1.1);
    REQUIRE(fight.combat.projectiles.size() == 1);
    CHECK(fight.combat.projectiles[0]->current_space == fight.player_space);
    fight.run(1);
    CHECK(fight.combat.projectiles[0]->current_space == fight.enemy_space);
    fight.run(2);
    CHECK(fight.combat.projectiles.empty());
    CHECK(fight.enemy().hull == 28);
    CHECK(fight.player().hull == 30);
}
