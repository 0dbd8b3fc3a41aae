// One frame of the game screen in a full battle, with its HUD and without its pixels: at most 0.2 ms. Both ships fire
// all they have, with fires and boarders aboard.
#include "battle/space.h"
#include "combat/combat.h"
#include "support/game_stage.h"

#include <benchmark/benchmark.h>

namespace {
void stir(GameScreen& game) {
    for (const ShipPtr& side : {game.ship, game.enemy}) {
        const bool ours = side == game.ship;
        while (side->own_crew().size() < 8 && side->add_crew("human", ours)) {
        }
        for (int i = 0; i < 4; ++i) side->add_crew("mantis", !ours);
        for (size_t room = 0; room < side->layout.rooms.size(); room += 3) side->ignite(side->layout.rooms[room].id, 0);
    }
}

void game_frame(benchmark::State& state) {
    GameStage stage("TEST_SHIP_MAX");
    stir(stage.game);
    stage.run(1.2);
    for (auto _ : state) stage.frame(1e-9); // the same moment for ever
    state.counters["drawings"] =
        double(stage.tree.canvas().items().size() + stage.game.player_space->picture().items().size() +
               stage.game.enemy_space->picture().items().size());
}
}
BENCHMARK(game_frame)->Unit(benchmark::kMillisecond);
