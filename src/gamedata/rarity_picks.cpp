#include "gamedata/rarity_picks.h"

#include "core/random.h"

#include <algorithm>
#include <vector>

std::string pick_weighted(const RarityTable& table, Rng& rng) {
    std::vector<std::pair<std::string, int>> goods; // name, weight
    int total = 0;
    for (const auto& [name, rarity] : table) {
        if (rarity <= 0) continue;
        goods.emplace_back(name, 6 - rarity);
        total += 6 - rarity;
    }
    std::sort(goods.begin(), goods.end());
    std::optional<int> left = rng.pick(total);
    if (!left) return "";
    for (const auto& [name, weight] : goods) {
        *left -= weight;
        if (*left < 0) return name;
    }
    return "";
}

std::string random_race(const RarityTable& table, Rng& rng) {
    const std::string race = pick_weighted(table.empty() ? EventDB::shared().rarity.crew : table, rng);
    return race.empty() ? "human" : race;
}
