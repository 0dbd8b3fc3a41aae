// One frame of a full battle on screen, without its pixels: at most 2 ms. Both ships fire all they have, with fires and
// boarders aboard.
#include "ship/system_state.h"
#include "ship/weapon_state.h"
#include "support/battle_stage.h"

#include <benchmark/benchmark.h>

namespace {
void stir(BattleStage& battle) {
    for (const ShipPtr& side : {battle.ship, battle.enemy}) {
        const bool ours = side == battle.ship;
        while (side->own_crew().size() < 8 && side->add_crew("human", ours)) {
        }
        for (int i = 0; i < 4; ++i) side->add_crew("mantis", !ours);
        for (size_t room = 0; room < side->layout.rooms.size(); room += 3) side->ignite(side->layout.rooms[room].id, 0);
        int mount = 0;
        for (const char* gun : {"LASER_BURST_3", "SHOTGUN_PLAYER", "BEAM_3", "MISSILES_3"})
            battle.fire(*side, mount++, gun, 1, 4);
    }
}

void battle_frame(benchmark::State& state) {
    BattleStage battle("PLAYER_SHIP_HARD", "REBEL_FAT");
    stir(battle);
    battle.run(1.2);
    for (auto _ : state) battle.frame(1e-9); // the same moment for ever
    state.counters["drawings"] = double(battle.tree.canvas().items().size() + battle.our_view.picture().items().size() +
                                        battle.enemy_view.picture().items().size());
    state.counters["shots"] = double(battle.combat.projectiles.size());
}
}
BENCHMARK(battle_frame)->Unit(benchmark::kMillisecond);
