#include "run/run_store.h"

#include "core/random.h"

#include <algorithm>
#include <vector>

std::string RunStore::pick_weighted(const RarityTable& table, Rng& rng) {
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
