#include "game_screen/view_placement.h"

#include "battle/space.h"
#include "game_screen/touch_enemy_window.h"
#include "hud/status/enemy_window.h"
#include "kit/hud_layout.h"
#include "support/game_stage.h"

#include <doctest/doctest.h>

TEST_CASE("the player's ship makes room for an enemy") {
    GameStage stage;
    GameScreen& game = stage.game;
    const auto x = [&] { return game.world_to_screen(*game.ship, {}).x - game.ship->layout.horizontal; };
    CHECK(x() == 200);
    game.victory_shown = true;
    apply_view(game);
    CHECK(x() == 350);
    CHECK_FALSE(game.enemy_space->visible);
}

TEST_CASE("the flagship has a larger window") {
    GameStage stage("PLAYER_SHIP_HARD", "BOSS_1_NORMAL");
    const GameScreen& game = stage.game;
    CHECK(game.enemy_space->rect() == Rect(756, 11, 515, 590));
    CHECK(game.enemy_window_back->frame_rect() == HudLayout::ENEMY_FRAME_BOSS);
    CHECK(game.world_to_screen(*game.enemy, game.enemy->rooms_bounds().center()).x == doctest::Approx(747 + 269));
    CHECK(game.world_to_screen(*game.ship, {}).x - game.ship->layout.horizontal == 150);
}

TEST_CASE("one ship at a time: an enemy that is gone leaves the player's ship in view") {
    GameStage stage;
    GameScreen& game = stage.game;
    game.single_view = game.showing_enemy = true;
    apply_view(game);
    CHECK((game.enemy_space->visible && !game.player_space->visible));
    CHECK_FALSE(game.enemy_window->visible);
    game.has_enemy = false;
    apply_view(game);
    CHECK((!game.enemy_space->visible && game.player_space->visible));
}

TEST_CASE("a touch screen has the enemy's window at its right edge, as large as it stays sharp") {
    const auto corner = [](Vec2 canvas) { return TouchEnemyWindow::place(canvas) * HudLayout::ENEMY_FRAME.pos; };
    CHECK(TouchEnemyWindow::place({1560, 820}).x.x == 1.5);
    CHECK(corner({1560, 820}) == Vec2(969, 7.5));
    CHECK(corner({1600, 600}) == Vec2(1206, 27)); // a low one: in the middle
}

TEST_CASE("on a touch screen the flagship's window grows up and to the left, and stays as low as the usual one") {
    const Transform usual = TouchEnemyWindow::place({1599, 720});
    const Transform large = TouchEnemyWindow::for_flagship(usual);
    CHECK(large.x.x == 1.125);
    const Vec2 corner = large * HudLayout::ENEMY_FRAME_BOSS.end();
    CHECK(length(corner - usual * TouchEnemyWindow::ART.end()) < 1);
    for (const auto& [scale, flagship] : {std::pair(0.5, 0.5),
                                          {1.0, 0.875},
                                          {1.25, 1.0},
                                          {1.5, 4.0 / 3},
                                          {1.625, 1.375},
                                          {1.875, 5.0 / 3},
                                          {2.0, 1.75}})
        CHECK(TouchEnemyWindow::for_flagship(TouchEnemyWindow::at({}, scale)).x.x == flagship);
}
