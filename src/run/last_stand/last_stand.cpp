#include "run/last_stand/last_stand.h"

#include "run/events/event_engine.h"
#include "run/map/rebel_fleet.h"
#include "run/map/star_map.h"
#include "run/run_log.h"
#include "run/run_state.h"

#include <algorithm>

namespace {
constexpr Vec2 DANGER_ZONE{60, 200}; // the fleet does not move here

int last_step(const BossState& boss) { return int(boss.path.size()) - 1; }
/// It holds the base at the end of its way.
bool at_end(const BossState& boss) { return boss.loc == last_step(boss); }
int beacon_of(const BossState& boss, int step) {
    return step >= 0 && step <= last_step(boss) ? boss.path[size_t(step)] : -1;
}

bool has_way(const StarMap& map, const BossState& boss) {
    return map.exit == boss.base &&
           std::all_of(boss.path.begin(), boss.path.end(), [&](int id) { return map.beacon(id) != nullptr; });
}

/// It stays where it is on a way that now leads back.
void reverse_path(BossState& boss) {
    boss.reversed = !boss.reversed;
    std::reverse(boss.path.begin(), boss.path.end());
    boss.loc = last_step(boss) - boss.loc;
}

void move(RunState& run) {
    BossState& boss = *run.boss;
    if (Beacon* left = run.map->beacon(beacon_of(boss, boss.loc))) left->boss = false;
    ++boss.loc;
    Beacon* reached = run.map->beacon(beacon_of(boss, boss.loc));
    if (!reached) return;
    reached->boss = true;
    if (!reached->exit) RebelFleet::overtake(*run.map, reached->id, *run.engine);
    if (reached->event) reached->event->store = reached->event->repair = reached->event->distress = false;
    reached->shop = nullptr;
    if (at_end(boss)) boss.arrived = 1;
}

/// Answers whether it got ready for a jump.
bool turn_on_the_way(RunState& run) {
    BossState& boss = *run.boss;
    if (at_end(boss)) reverse_path(boss);
    boss.arrived = 0;
    const bool prepares = !boss.jumping;
    if (!prepares) move(run);
    boss.jumping = prepares;
    return prepares;
}

bool turn_at_the_base(RunState& run) {
    BossState& boss = *run.boss;
    const bool prepares = !boss.jumping;
    if (prepares && boss.arrived > 0) boss.arrived = std::min(boss.arrived + 1, LastStand::TURNS_TO_LOSE);
    if (!prepares && boss.arrived == 0) move(run);
    boss.jumping = prepares;
    return prepares;
}

/// The beacons that it threatened, and threats for one or two others.
void fleet_takes_beacons(RunState& run) {
    std::vector<Beacon*> threatened;
    std::vector<Beacon*> free;
    for (Beacon& beacon : run.map->beacons)
        if (beacon.fleet_changing)
            threatened.push_back(&beacon);
        else if (!beacon.exit && !beacon.fleet)
            free.push_back(&beacon);
    for (Beacon* beacon : threatened) {
        beacon->fleet_changing = false;
        RebelFleet::overtake(*run.map, beacon->id, *run.engine);
    }
    if (free.empty()) return;
    const auto threaten = [&] { free[size_t(draw_31_bits(run.rng)) % free.size()]->fleet_changing = true; };
    threaten();
    if (free.size() > 1 && (run.boss->loc > 1 || run.boss->reversed)) threaten();
}
}

namespace LastStand {
bool active(const RunState& run) { return run.boss && run.boss->active; }

void enter(RunState& run, int level) {
    run.sector = run.engine->level = level;
    run.sector_desc = FINAL_DESC;
    Sector sector = generate(uint64_t(draw_31_bits(run.rng)), run.sector_description(FINAL_DESC), *run.engine);
    run.boss = std::move(sector.boss);
    run.take_map(sector.map, level);
    if (!has_way(*run.map, *run.boss)) run.map = sector.map; // a mod's map must have it too
    run.fleet.emplace().center = DANGER_ZONE;
    run_log("last stand: base %d, flagship path %s", run.boss->base, to_value(run.boss->path).text());
    run.begin_sector(run.sector_title());
}

int boss_beacon(const RunState& run) { return run.boss ? beacon_of(*run.boss, run.boss->loc) : -1; }
int next_hop(const RunState& run) { return run.boss ? beacon_of(*run.boss, run.boss->loc + 1) : -1; }
int turns_left(const RunState& run) { return TURNS_TO_LOSE - (run.boss ? run.boss->arrived : 0); }

void update_boss(RunState& run) {
    const Beacon* at = run.map->beacon(boss_beacon(run));
    if (!at) return;
    BossState& boss = *run.boss;
    const bool prepared = at->exit ? turn_at_the_base(run) : turn_on_the_way(run);
    if (!prepared && boss.reversed) reverse_path(boss);
    if (at_end(boss)) boss.jumping = false;
    fleet_takes_beacons(run);
    run_log("flagship turn: beacon %d (%s), arrived %d", boss_beacon(run), boss.jumping ? "jumping" : "idle",
            boss.arrived);
}

void force_jump(RunState& run) {
    if (!run.boss) return; // what the fight's end told led out of the sector
    BossState& boss = *run.boss;
    boss.jumping = true;
    if (boss.reversed || !at_end(boss)) return;
    reverse_path(boss);
    boss.arrived = 0;
}

bool base_destroyed(const RunState& run) {
    return active(run) && run.boss->arrived >= TURNS_TO_LOSE && boss_beacon(run) != run.current_beacon;
}

bool can_wait(const RunState& run) {
    return active(run) && run.phase == RunState::Phase::IDLE && !run.has_hostile() && !waiting(run);
}
bool waiting(const RunState& run) { return active(run) && run.boss->wait_t >= 0; }
double wait_progress(const RunState& run) {
    return waiting(run) ? std::clamp(run.boss->wait_t / RunState::WAIT_SECONDS, 0.0, 1.0) : 0;
}

bool wait(RunState& run) {
    if (!active(run)) return false;
    if (waiting(run)) return true;
    run.boss->wait_t = 0;
    run.selected = -1;
    run_log("wait (last stand): %.1f s animation", RunState::WAIT_SECONDS);
    return true;
}

void step_wait(RunState& run, double seconds) {
    if (!waiting(run)) return;
    run.boss->wait_t += seconds;
    if (run.boss->wait_t < RunState::WAIT_SECONDS) return;
    run.boss->wait_t = -1;
    run.finish_wait();
}
}
