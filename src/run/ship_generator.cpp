#include "run/ship_generator.h"

#include "run/run_store.h"
#include "run/upgrade_session.h"

#include <algorithm>

namespace ShipGenerator {
int start_level(std::string_view system_id, int power) {
    const int level = std::max(power, 1);
    const int most = UpgradeSession::system_info(system_id).max;
    return most > 0 ? std::min(level, most) : level;
}

std::string random_race(const RarityTable& table, Rng& rng) {
    const std::string race = RunStore::pick_weighted(table.empty() ? EventDB::shared().rarity.crew : table, rng);
    return race.empty() ? "human" : race;
}
}
