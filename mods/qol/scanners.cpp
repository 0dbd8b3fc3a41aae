#include "scanners.h"

#include "mod/settings.h"
#include "settings_list.h"
#include "ship/systems/augment_rule.h"

#include <algorithm>

FilterAnswer<ShipBlueprint> add_scanners(const ShipBlueprint& ship, std::string_view name) {
    constexpr const char* SCANNERS = "ADV_SCANNERS";
    const auto& augments = ship.augments;
    const bool is_player_ship = name.starts_with("PLAYER_SHIP_");
    const bool is_full = int(augments.size()) >= AugmentRule::MAX;
    if (!is_player_ship || is_full || !settings().on(SCANNERS_ON)) return {};
    if (std::find(augments.begin(), augments.end(), SCANNERS) != augments.end()) return {};
    ShipBlueprint with_scanners = ship;
    with_scanners.augments.emplace_back(SCANNERS);
    return with_scanners;
}
