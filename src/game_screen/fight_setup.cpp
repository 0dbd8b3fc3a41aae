#include "game_screen/fight_setup.h"

#include "combat/combat.h"
#include "combat/ship_ai.h"
#include "core/log.h"
#include "game_screen/game_screen.h"
#include "game_screen/scenario.h"
#include "run/run_state.h"
#include "ship/ship_state.h"
#include "title/game_start.h"

namespace {
void meet_scenario(GameScreen& screen) {
    screen.ship = ShipState::create(game_start().player_ship_name, true);
    screen.enemy = ShipState::create(scenario().enemy_ship_name, false);
    screen.enemy->set_shield_layers_max(scenario().enemy_shield_layers);
}

void meet_encounter(GameScreen& screen) {
    RunState& run = *screen.run;
    screen.built_for = BuiltFor::now(run);
    screen.ship = run.ship;
    if (run.enemy && !run.enemy->done) screen.enemy = run.build_enemy_ship();
    screen.has_enemy = screen.enemy != nullptr;
    if (screen.has_enemy) return;
    screen.enemy = ShipState::create(scenario().enemy_ship_name, false);
    screen.enemy->crew.clear();
}

Sides join_combat(GameScreen& screen) {
    const Sides sides{std::make_shared<ShipSpace>(screen.ship), std::make_shared<ShipSpace>(screen.enemy)};
    screen.combat = std::make_shared<Combat>();
    screen.ship->opponent.reset(); // of the last encounter
    screen.combat->add_space(sides.player, screen.has_enemy ? sides.enemy : nullptr);
    if (!screen.has_enemy) return sides;
    screen.combat->add_space(sides.enemy, sides.player);
    if (screen.run) screen.combat->fighter_of(screen.enemy.get())->ai->hostile = screen.run->enemy->hostile;
    return sides;
}
}

Sides set_up_fight(GameScreen& screen) {
    screen.run ? meet_encounter(screen) : meet_scenario(screen);
    const Sides sides = join_combat(screen);
    log_info("scenario: player %s (weapons: %s, drones: %s), enemy %s", game_start().player_ship_name,
             scenario().weapon_preset, scenario().drone_preset, scenario().enemy_ship_name);
    return sides;
}
