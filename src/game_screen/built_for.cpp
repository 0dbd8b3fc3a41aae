#include "game_screen/built_for.h"

#include "run/run_state.h"

BuiltFor BuiltFor::now(const RunState& run) {
    return {run.arrival_serial, run.enemy_serial, {run.sector_id, run.sector, run.secret_sector}};
}
