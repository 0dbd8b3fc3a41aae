#include "combat/flagship_rule.h"
#include "core/command_line.h"
#include "core/log.h"
#include "run/events/dialog_answers.h"
#include "run/last_stand/flagship_fight.h"
#include "run/last_stand/last_stand.h"
#include "run/map/star_map.h"
#include "run/run_state.h"

#include <algorithm>

namespace {
constexpr int LAST_SECTOR = 8; // as players count
constexpr int FLAGSHIP_ROOMS = 19;
constexpr double SURGE_IN = 0.5; // seconds

void enter_by_switch(RunState& run) {
    if (LastStand::active(run)) return;
    answer_dialogs(run);
    run.clear_location(false);
    if (run.tree) {
        run.sector_id = run.tree->final_id();
        if (SectorRecord* final = run.tree->sector(run.sector_id)) final->visited = true;
    }
    run.score.set_sector(LAST_SECTOR);
    run.enter_last_stand();
    log_info("last stand: base %d, flagship at %d, path %s", run.boss->base, LastStand::boss_beacon(run),
             to_value(run.boss->path).text());
}

void fight_stage(RunState& run, int stage) {
    BossState& boss = *run.boss;
    boss.next_stage = std::clamp(stage, 1, 3);
    if (boss.next_stage > 1 && boss.crew_counts.empty())
        boss.crew_counts = FlagshipRule::stage_crew(1, {}, FLAGSHIP_ROOMS);
    run.clear_location(false);
    run.current_beacon = LastStand::boss_beacon(run);
    run.arrive(true);
    log_info("flagship fight: stage %d at beacon %d", boss.stage, run.current_beacon);
}
}

void LastStand::cli(RunState& run, const std::string& argument) {
    const CommandLine given({argument});
    const bool stage = given.has_prefix("--boss-stage="), turns = given.has_prefix("--boss-turns=");
    const bool victory = given.has("--boss-victory"), waits = given.has("--boss-wait");
    if (given.has_prefix("--credits-scroll=")) run.credits_scroll = given.number("--credits-scroll=", 0.0);
    if (stage || turns || given.has("--last-stand")) enter_by_switch(run);
    if (active(run) && (stage || victory || waits)) answer_dialogs(run);
    if (!active(run)) return;
    if (stage) fight_stage(run, given.number("--boss-stage=", 1));
    for (int left = given.number("--boss-turns=", 0); left > 0; --left) update_boss(run);
    if (given.has("--boss-surge")) run.boss->power_time = run.boss->power_goal - SURGE_IN;
    if (victory) {
        run.boss->won = true;
        win(run);
    }
    if (waits) {
        run.map_open = true;
        wait(run);
    }
}
