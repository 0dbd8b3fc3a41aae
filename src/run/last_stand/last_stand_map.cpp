#include "core/log.h"
#include "gamedata/run_tuning.h"
#include "run/events/event_engine.h"
#include "run/last_stand/last_stand.h"
#include "run/map/map_maker.h"
#include "run/map/rebel_fleet.h"
#include "run/map/star_map.h"

#include <algorithm>
#include <array>

namespace {
constexpr const char* BASE_EVENT = "FEDERATION_BASE";
constexpr const char* START_EVENT = "LAST_STAND_START";

/// Where the base lies: its first column, and between which numbers of beacons on the way there.
struct BaseRule {
    int column, above, below;
};
constexpr std::array<BaseRule, 3> BASE_RULES{{{2, 3, 5}, {2, 3, 5}, {3, 4, 7}}}; // by difficulty
constexpr int BOSS_COLUMN = 4;
constexpr int BOSS_MIN_NODES = 4;
constexpr int BOSS_MAX_NODES = 6;
constexpr int TRIES = 16;            // beacons looked at in one layout, for both searches together
constexpr int MAX_EMPTY_DRAWS = 200; // cells without a beacon, in one search

class LastStandMaker {
  public:
    LastStandMaker(const XmlNodePtr& desc, EventEngine& engine)
        : desc_(desc)
        , engine_(engine) {}

    /// One layout. False when the base or the flagship find no place; in the last one they take any.
    bool lay_out(StarMap& map, BossState& boss, bool last);

  private:
    /// A beacon in one of two columns; -1 when the search is over.
    int draw_beacon(const StarMap& map, int first_column, bool idle_draw);
    int find_base(const StarMap& map);
    std::vector<int> find_way(const StarMap& map, int base);

    const XmlNodePtr& desc_;
    EventEngine& engine_;
    int tries_ = 0;
};

bool LastStandMaker::lay_out(StarMap& map, BossState& boss, bool last) {
    tries_ = 0;
    engine_.clear_sector(); // what an earlier layout used up is free again
    MapMaker::populate_grid(map, engine_);
    if (last) MapMaker::join_parts(map);
    if (!map.all_connected()) return false;

    map.start = MapMaker::draw_start(map, engine_);
    boss.base = find_base(map);
    if (boss.base < 0 && last) boss.base = MapMaker::farthest_from(map, map.start);
    if (boss.base < 0) return false;
    map.exit = boss.base;
    Beacon &start = map.beacons[size_t(map.start)], &base = map.beacons[size_t(boss.base)];
    base.exit = true;
    // Both get their own events later: these keep the sector's away from them.
    start.event = engine_.base_event(MapMaker::start_event(desc_));
    base.event = engine_.base_event(run_tuning().name_of("finish"));
    MapMaker::place_events(map, desc_, engine_);
    Beacon& hunted = map.beacons[size_t(engine_.draw(int(map.beacons.size())))];
    hunted.fleet_changing = !hunted.exit;

    boss.path = find_way(map, boss.base);
    if (boss.path.empty() && last) boss.path = map.path(MapMaker::farthest_from(map, boss.base), boss.base);
    if (boss.path.empty()) return false;
    map.beacons[size_t(boss.path[0])].boss = true;
    RebelFleet::overtake(map, boss.path[0], engine_);
    base.event = engine_.base_event(BASE_EVENT);
    start.event = engine_.base_event(START_EVENT);
    return true;
}

int LastStandMaker::draw_beacon(const StarMap& map, int first_column, bool idle_draw) {
    for (int empty = 0; tries_ < TRIES && empty < MAX_EMPTY_DRAWS; ++empty) {
        const int row = engine_.draw(run_tuning().map.grid_h);
        if (idle_draw) engine_.draw(2);
        const int found = map.beacon_at_cell({first_column + engine_.draw(2), row});
        if (found < 0) continue;
        ++tries_;
        return found;
    }
    return -1;
}

int LastStandMaker::find_base(const StarMap& map) {
    const BaseRule& rule = BASE_RULES[difficulty_index(engine_.difficulty)];
    for (int found; (found = draw_beacon(map, rule.column, true)) >= 0;) {
        const int nodes = int(map.path(map.start, found).size());
        if (nodes > rule.above && nodes < rule.below) return found;
    }
    return -1;
}

std::vector<int> LastStandMaker::find_way(const StarMap& map, int base) {
    for (int found; (found = draw_beacon(map, BOSS_COLUMN, false)) >= 0;) {
        std::vector<int> way = map.path(found, base);
        if (int(way.size()) >= BOSS_MIN_NODES && int(way.size()) <= BOSS_MAX_NODES) return way;
    }
    return {};
}
}

LastStand::Sector LastStand::generate(uint64_t sector_seed, const XmlNodePtr& desc, EventEngine& engine) {
    Sector sector{std::make_shared<StarMap>(), {}};
    StarMap& map = *sector.map;
    map.seed = sector_seed;
    map.desc_name = desc ? desc->attr("name") : FINAL_DESC;
    MapMaker::begin_sector(engine, sector_seed, desc);
    LastStandMaker maker(desc, engine);
    while (!maker.lay_out(map, sector.boss, map.regenerations == MapMaker::MAX_LAYOUTS)) ++map.regenerations;
    if (map.regenerations == MapMaker::MAX_LAYOUTS)
        log_warning("No layout of the last sector fits its rules: base at %d, flagship from %d", sector.boss.base,
                    sector.boss.path[0]);
    map.visit(map.start);
    return sector;
}
