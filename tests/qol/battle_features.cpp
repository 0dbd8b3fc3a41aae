#include "../mods/qol/hull_numbers.h"
#include "../mods/qol/insta_clone.h"
#include "../mods/qol/insta_heal.h"
#include "../mods/qol/settings_list.h"
#include "battle/space.h"
#include "core/time_scale.h"
#include "hud/hand/weapon_control.h"
#include "kit/hud_layout.h"
#include "run_screens/end_box.h"
#include "ship/systems/drone_system_rule.h"
#include "support/fight.h"
#include "support/game_stage.h"
#include "with_qol.h"

#include <doctest/doctest.h>

TEST_CASE("cooldowns and hulls in numbers") {
    const WithQol mod({"qol_cooldown", "qol_health"});
    Duel duel({}, {});
    WeaponState gun(laser());
    gun.bp.cooldown = 10;
    gun.powered = false;
    CHECK(HullNumbers::cooldown_text(gun, 0).empty());
    gun.powered = true;
    gun.charge = gun.max_charge(0) - 2.04;
    CHECK(HullNumbers::cooldown_text(gun, 0) == "2.0");
    settings().set_value(COOLDOWN_FORMAT, WHOLE_SECONDS);
    CHECK(HullNumbers::cooldown_text(gun, 0) == "3");
    gun.charge = gun.max_charge(0);
    CHECK(HullNumbers::cooldown_text(gun, 0).empty());

    ShipState& ship = *duel.ship;
    ship.max_hull = 30;
    const struct {
        int hull;
        Color color;
        double bar; // of an enemy
    } CASES[] = {
        {21, HudLayout::HULL_GREEN, 0.7}, {20, HudLayout::HULL_YELLOW, 2 / 3.0}, {10, HudLayout::HULL_RED, 1 / 3.0}};
    for (const auto& c : CASES) {
        ship.hull = c.hull;
        CHECK(HullNumbers::hull_color(WHITE, ship, "player").value() == c.color);
        CHECK(HullNumbers::hull_fraction(1, ship, "enemy").value() == doctest::Approx(c.bar));
    }
    ship.max_hull = 22;
    CHECK(!HullNumbers::hull_fraction(1, ship, "enemy").value());
    CHECK(HullNumbers::hull_text(ship) == "10/22");
}

TEST_CASE("AUTO keeps drones out, but for those that the player switched off") {
    const WithQol mod({"qol_drones"});
    Fight fight({{"drones", 4}});
    ShipState& ship = *fight.ship;
    ship.set_drone_parts(5);
    for (int i = 0; i < 2; ++i) {
        DroneBlueprint drone;
        drone.name = drone.type = "COMBAT";
        drone.power = 1;
        ship.drones.push_back(std::make_shared<Drone>(drone, fight.ship, i));
    }
    AutoDrones drones;
    drones.step(fight.combat);
    CHECK(!ship.drones[0]->powered);
    drones.set_auto(ship, true);
    drones.step(fight.combat);
    CHECK(ship.drones[0]->powered);
    CHECK(ship.drones[1]->powered);
    CHECK(ship.drone_parts() == 3);

    DroneSystemRule::depower_drone(ship, *ship.drones[1]);
    drones.drone_depowered(ship, *ship.drones[1], true);
    drones.step(fight.combat);
    CHECK(!ship.drones[1]->powered);
    drones.set_auto(ship, false);
    drones.set_auto(ship, true);
    fight.enemy->hostile = false;
    drones.step(fight.combat);
    CHECK(!ship.drones[1]->powered);
    fight.enemy->hostile = true;
    drones.step(fight.combat);
    CHECK(ship.drones[1]->powered);
}

TEST_CASE("crew heal and come back at once, where nothing threatens the ship") {
    const WithQol mod({"qol_insta_heal", "qol_insta_clone"});
    Fight fight({{"medbay", 1}});
    ShipState& ship = *fight.ship;
    const CrewPtr hurt = put_aboard(ship, "human", true, 0, 0);
    hurt->hp = 5;
    const auto heals = [&] {
        hurt->hp = 5;
        InstaHeal::step(fight.combat);
        return hurt->hp == hurt->max_hp;
    };
    CHECK(!heals()); // the enemy
    fight.enemy->hostile = false;
    ship.set_power(*ship.sys("medbay"), 1);
    CHECK(heals());
    ship.ignite(0, 1);
    CHECK(!heals());
    ship.extinguish(0, 1);
    const CrewPtr boarder = put_aboard(ship, "human", false, 0, 2);
    CHECK(!heals());
    boarder->hp = 0;
    CHECK(heals());
    ship.set_power(*ship.sys("medbay"), 0);
    CHECK(!heals());
}

TEST_CASE("the game runs faster while it runs, and only then") {
    const WithQol mod({"qol_speed", "qol_pause"});
    {
        GameStage stage;
        CHECK(stage.game.combat->paused); // a fight has begun
        stage.key(Key::PAD_PLUS);
        for (int i = 0; i < 9; ++i) stage.key(Key('='), '=');
        stage.frame();
        CHECK(time_scale() == 1);
        stage.game.combat->paused = false;
        stage.frame();
        CHECK(time_scale() == 3);
        CHECK(stage.tree.steps_per_second == 180);
        CHECK(stage.tree.max_steps_per_frame == 24);
        const double before = stage.game.combat->time;
        stage.run(1);
        CHECK(stage.game.combat->time - before == doctest::Approx(3).epsilon(0.05));

        stage.game.toggle_pause();
        stage.frame();
        CHECK(time_scale() == 1);
        stage.game.toggle_pause();
        stage.frame();
        stage.game.end_box->visible = true;
        stage.frame();
        CHECK(time_scale() == 1);
        stage.game.end_box->visible = false;
        stage.frame();
        settings().set_group_enabled("qol_speed", false);
        CHECK(time_scale() == 1);
        CHECK(stage.tree.steps_per_second == 60);
        settings().set_group_enabled("qol_speed", true);
        stage.key(Key('-'), '-');
        stage.frame();
        CHECK(time_scale() == 0.75);
    }
    CHECK(time_scale() == 1);
}

TEST_CASE("an aimed beam is moved by its line; a click on it is still a click") {
    const WithQol mod({"qol_beam_drag"});
    GameStage stage;
    ShipState &ship = *stage.game.ship, &enemy = *stage.game.enemy;
    WeaponBlueprint beam = varn_data().weapon_blueprint("BEAM_1");
    ship.weapons[0]->bp = beam;
    ship.weapons[0]->powered = true;
    stage.game.combat->paused = true;
    const Vec2 from = enemy.room_rect(0).center(), to = from + Vec2(40, 0);
    stage.game.weapon_control->armed = 0;
    REQUIRE(stage.game.weapon_control->aim_beam(enemy, from, to));
    stage.frame();
    const auto on_screen = [&](Vec2 point) { return stage.game.world_to_screen(enemy, point); };

    const Vec2 held = on_screen(from + Vec2(20, 0)), moved = on_screen(enemy.room_rect(1).center() + Vec2(20, 0));
    stage.move(held);
    CHECK(stage.press(held));
    stage.move(moved);
    stage.frame();
    REQUIRE(stage.game.enemy_space->beam_preview.size() == 2);
    stage.release(moved);
    CHECK(distance(ship.weapons[0]->target_point, enemy.room_rect(1).center()) < 1);
    CHECK(distance(ship.weapons[0]->target_point2 - ship.weapons[0]->target_point, {40, 0}) < 1);

    const Vec2 aimed = ship.weapons[0]->target_point;
    int clicks = 0;
    stage.game.enemy_space->room_clicked.connect(stage.game, [&](int, MouseButton, bool) { ++clicks; });
    stage.move(moved);
    stage.click(moved);
    stage.frame();
    stage.frame();
    CHECK(clicks == 1);
    CHECK(ship.weapons[0]->target_point == aimed);
}
