#include "ship/systems/lockdown_rule.h"
#include "ship/crew/crew_member.h"
#include "ship/ship_environment.h"
#include "support/duel.h"

#include <doctest/doctest.h>

TEST_CASE("a lockdown seals the room's doors and grows crystals all around it") {
    const Duel duel({{"engines", 1}, {"oxygen", 1}, {"medbay", 1}});
    const ShipPtr& ship = duel.ship;
    LockdownRule::lockdown_room(*ship, 1, {0, 0});
    CHECK(ship->lockdowns.size() == 2 + 2 * 2 * 3 + 2 * 2 * 3); // doors, rows, columns
    CHECK(ship->env->doors[0].lockdown == 0);
    CHECK(ship->env->doors[1].lockdown == LockdownRule::DURATION);
    CHECK(ship->env->doors[2].health == LockdownRule::DOOR_HEALTH);
    const Rect walls = ship->room_rect(1).grown(1);
    for (const LockdownShard& shard : ship->lockdowns) CHECK(walls.contains(shard.goal));

    for (int i = 0; i < 119; ++i) LockdownRule::tick(*ship, 0.1);
    CHECK(LockdownRule::room_locked(*ship, 1));
    CHECK_FALSE(LockdownRule::room_locked(*ship, 0));
    for (int i = 0; i < 20; ++i) LockdownRule::tick(*ship, 0.1);
    CHECK_FALSE(LockdownRule::room_locked(*ship, 1));
}

TEST_CASE("a crystal flies, grows for half a second and melts") {
    const Duel duel({{"engines", 1}});
    const ShipPtr& ship = duel.ship;
    LockdownShard flying;
    flying.goal = {60, 0};
    ship->lockdowns = {flying};
    const LockdownShard* shard = nullptr;
    const auto run = [&](double seconds) {
        LockdownRule::tick(*ship, seconds);
        shard = &ship->lockdowns.front();
    };
    run(0.5);
    CHECK(shard->pos == Vec2(30, 0));
    CHECK(LockdownRule::shard_frame(*shard, 8) == 0);
    run(0.5);
    CHECK(shard->phase == LockdownShard::GROWING);
    run(0.25);
    CHECK(LockdownRule::shard_frame(*shard, 8) == 4);
    run(0.25);
    CHECK(shard->melt == doctest::Approx(10.5));
    CHECK(LockdownRule::shard_frame(*shard, 8) == 7);
    run(10.4);
    CHECK(LockdownRule::shard_frame(*shard, 8) == 0);
}
