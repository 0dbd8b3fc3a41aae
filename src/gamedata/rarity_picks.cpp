#include "gamedata/rarity_picks.h"

#include "core/random.h"

#include <algorithm>
#include <vector>

/// Draws a name by its rarity. The order of the table decides which name a random number stands for.
std::string pick_in_order(const RarityTable& table, Rng& rng) {
    // A name of rarity 1 is drawn five times as often as one of rarity 5, and a name of rarity 0 never.
    const auto weight = [](int rarity) { return rarity > 0 ? std::max(6 - rarity, 0) : 0; };
    int total = 0;
    for (const auto& [name, rarity] : table) total += weight(rarity);
    const std::optional<int> drawn = rng.pick(total); // from 0 to `total` - 1; nothing if `total` is 0
    if (!drawn) return "";
    int passed = 0; // weight of all names up to this one
    for (const auto& [name, rarity] : table) {
        passed += weight(rarity);
        if (*drawn < passed) return name;
    }
    return "";
}

std::string pick_weighted(const RarityTable& table, Rng& rng) {
    std::vector<std::pair<std::string, int>> sorted(table.begin(), table.end());
    std::sort(sorted.begin(), sorted.end());
    RarityTable by_name;
    for (auto& [name, rarity] : sorted) by_name.append(std::move(name), rarity);
    return pick_in_order(by_name, rng);
}

std::string random_race(const RarityTable& table, Rng& rng) {
    const std::string race = pick_weighted(table.empty() ? EventDB::shared().rarity.crew : table, rng);
    return race.empty() ? "human" : race;
}
