// How the bars that energy crew give are shared among the weapons or drones in whose room they stand.
#pragma once

#include <algorithm>
#include <vector>

/// For each item, in slot order: a free bar stays where it is while that item is on; the others go to what is on, and
/// only then to the rest. `cost` tells what an item takes.
template <class Items, class Cost> std::vector<int> share_free_bars(int bars, const Items& items, Cost cost) {
    std::vector<int> shares(items.size());
    const auto give = [&](bool on, auto wish) {
        for (size_t i = 0; i < shares.size() && bars > 0; ++i) {
            if (items[i]->powered != on) continue;
            const int more = std::clamp(wish(*items[i]) - shares[i], 0, bars);
            shares[i] += more;
            bars -= more;
        }
    };
    give(true, [&](const auto& item) { return std::min(item.bonus_power, cost(item)); });
    give(true, cost);
    give(false, cost);
    return shares;
}
