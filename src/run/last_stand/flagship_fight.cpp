#include "run/last_stand/flagship_fight.h"

#include "combat/flagship_rule.h"
#include "gamedata/varn_data.h"
#include "run/combat_outcome.h"
#include "run/events/event_engine.h"
#include "run/last_stand/last_stand.h"
#include "run/map/star_map.h"
#include "run/run_hooks.h"
#include "run/run_log.h"
#include "run/run_state.h"
#include "ship/crew/crew_member.h"
#include "ship/ship_explosion.h"
#include "ship/ship_state.h"
#include "ship/systems/clonebay_rule.h"

#include <algorithm>

namespace {
constexpr int LAST_STAGE = 3;
constexpr const char* STAGE_TEXT = "BOSS_TEXT_"; // events; the stage follows
constexpr const char* EV_AUTOMATED = "BOSS_AUTOMATED";
constexpr const char* EV_DESTROYED = "BOSS_DESTROYED";
constexpr const char* EV_ESCAPED = "BOSS_ESCAPED";
constexpr const char* EV_STALEMATE = "BOSS_STALEMATE";
const EventStatus SENSOR_LIMIT{"limit", "player", "sensors", 2};
constexpr double NO_MORE_FLEET_X = -1000;

void show(RunState& run, const std::string& event_name) {
    const EventPtr event = run.engine->base_event(event_name);
    if (!event) return;
    run_log("flagship event %s", event_name);
    run.show_event(event);
}

/// What happens aboard while time goes on.
void fight(RunState& run, ShipState& flagship, double seconds) {
    BossState& boss = *run.boss;
    Encounter& enemy = *run.enemy;
    FlagshipRule::loop(boss, flagship, seconds, run.rng, run.engine->difficulty);
    if (!enemy.escaped && FlagshipRule::stalemate(boss, flagship, run.ship.get(), seconds)) {
        enemy.escaped = true;
        enemy.jump_left = VarnDrive::JUMP_OUT_SECONDS;
        flagship.jumping = true;
        run_log("flagship stalemate: it jumps away");
    }
    enemy.escaping = boss.escaping;
    enemy.escape_timer = boss.escape_timer;
}

void begin_victory(RunState& run) {
    run.boss->death_began = true;
    run.score.victory = true;
    run_log("flagship destroyed: victory");
    if (hooks().has_listeners(victory_begins.name))
        hooks().emit(victory_begins, run);
    else
        varn_data().play("victory");
}

/// Its hull is gone: the first two stages get away all the same.
void lose_hull(RunState& run, ShipState& flagship) {
    BossState& boss = *run.boss;
    boss.next_stage = std::min(boss.stage + 1, LAST_STAGE);
    if (FlagshipRule::invincible(&flagship) && flagship.explosion && !flagship.explosion->jump_out)
        flagship.explosion->set_jump_out(true);
    if (!boss.death_began) begin_victory(run);
}

/// The flagship is destroyed or has jumped away.
CombatOutcome finish_fight(RunState& run) {
    BossState& boss = *run.boss;
    const bool escaped = run.enemy->escaped;
    const bool won = !escaped && boss.stage == LAST_STAGE;
    if (escaped) boss.next_stage = boss.stage;
    run.enemy->done = true;
    run.enemy->hostile = false;
    const CombatOutcome outcome = escaped ? CombatOutcome::BOSS_STALEMATE
                                  : won   ? CombatOutcome::BOSS_DESTROYED
                                          : CombatOutcome::BOSS_ESCAPED;
    hooks().emit(combat_outcome, run, std::string(word(outcome)));
    if (won) {
        LastStand::win(run);
        show(run, EV_DESTROYED);
        run.close_dialog(); // the end of the run is what the player sees
    } else {
        run.lose_boarders();
        show(run, escaped ? EV_STALEMATE : EV_ESCAPED);
        LastStand::force_jump(run);
    }
    return outcome;
}
}

namespace LastStand {
EventPtr location_event(RunState& run, const Beacon& beacon, EventPtr event) {
    if (!active(run) || !beacon.boss) return event;
    const std::string name = STAGE_TEXT + std::to_string(run.boss->next_stage);
    event = run.engine->base_event(name);
    if (!event) event = EventEngine::new_event(name);
    event->status.push_back(SENSOR_LIMIT);
    event->fleet_pos = 1;
    event->flagship = true;
    start_stage(run);
    return event;
}

void start_stage(RunState& run) {
    BossState& boss = *run.boss;
    boss.stage = boss.next_stage;
    boss.death_began = boss.stage != LAST_STAGE;
    boss.stalemate = 0;
    boss.escaping = false;
    boss.escape_timer = BossFight().escape_timer;
    boss.last_hull.reset();
    FlagshipRule::start_timer(boss, run.rng);

    Encounter met;
    met.boss = true;
    met.stage = boss.stage;
    met.blueprint = FlagshipRule::blueprint_name(boss.stage, run.engine->difficulty, run.engine->qe);
    met.hostile = true;
    run_log("flagship stage %d (%s), crew %s", boss.stage, met.blueprint, to_value(boss.crew_counts).text());
    run.meet(std::move(met));
}

std::shared_ptr<ShipState> build_ship(RunState& run) {
    BossState& boss = *run.boss;
    const std::shared_ptr<ShipState> ship =
        FlagshipRule::build(boss.stage, run.engine->difficulty, run.engine->qe, boss.crew_counts);
    if (ship) boss.last_hull = ship->hull;
    return ship;
}

CombatOutcome check_combat(RunState& run, ShipState* flagship, double seconds) {
    if (!run.enemy || run.enemy->done || !flagship || !run.boss) return CombatOutcome::NONE;
    Encounter& enemy = *run.enemy;
    keep_wreck(enemy, *flagship);
    const bool live = seconds > 0 && !run.modal();
    if (live && enemy.hostile) fight(run, *flagship, seconds);
    if (live && !enemy.hostile) FlagshipRule::tick_super_drones(*flagship);
    if (enemy.escaped && enemy.jump_left > 0) enemy.jump_left -= seconds;
    if (flagship->is_destroyed() && !flagship->jumping) lose_hull(run, *flagship);
    if (run.boss->stage == LAST_STAGE && flagship->is_destroyed() && !flagship->destroyed_done()) run.boss->won = true;

    if (run.phase != RunState::Phase::IDLE || !enemy.hostile || base_destroyed(run)) return CombatOutcome::NONE;
    if (run.ship->is_destroyed() && !already_won(run)) return CombatOutcome::NONE; // nobody is left to hear of it
    if (flagship->destroyed_done() || (enemy.escaped && enemy.jump_left <= 0)) return finish_fight(run);
    if (!lost_its_crew(*flagship, *run.ship)) return CombatOutcome::NONE;
    flagship->blueprint.crew.clear(); // from now on it flies itself
    run_log("flagship crew dead: automated");
    show(run, EV_AUTOMATED);
    return CombatOutcome::AUTOMATED;
}

void tick(RunState& run) {
    if (base_destroyed(run) && !run.boss->won) run.end_run(RunEnd::BASE_LOST);
}

void check_victory(RunState& run, const ShipState* flagship) {
    if (!already_won(run) || run.over() || (flagship && flagship->is_destroyed())) return;
    run.boss->won = run.boss->death_began = false;
}

bool already_won(const RunState& run) { return run.boss && run.boss->won; }

void win(RunState& run) {
    clear_boss(run);
    run.end_run(RunEnd::VICTORY);
}

void clear_boss(RunState& run) {
    if (!run.boss) return;
    run.boss->active = false;
    run.fleet->center.x = NO_MORE_FLEET_X;
    for (Beacon& beacon : run.map->beacons) {
        beacon.event = EventEngine::new_event("CLEARED");
        beacon.fleet = beacon.fleet_changing = false;
    }
    if (Beacon* here = run.beacon()) here->exit = true;
    if (Beacon* left = run.map->beacon(boss_beacon(run))) left->boss = false;
}

std::vector<std::string> victory_crew_names(const RunState& run) {
    const bool clonebay = ClonebayRule::has_clonebay(*run.ship);
    std::vector<std::string> names;
    const auto thank = [&](const std::vector<CrewPtr>& crew, bool queued) {
        for (const CrewPtr& c : crew)
            if (c->is_players_crew() && ((c->is_alive() && !queued) || (!c->no_clone && (clonebay || queued))))
                names.push_back(c->display_name());
    };
    thank(run.ship->crew, false);
    if (run.ship->opponent) thank(run.ship->opponent->crew, false);
    thank(run.ship->clone_queue, true);
    return names;
}
}
