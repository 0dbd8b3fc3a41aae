#include "scanners.h"

#include "mod/settings.h"
#include "settings_list.h"
#include "ship/systems/augment_rule.h"

#include <algorithm>

FilterAnswer<ShipBlueprint> add_scanners(const ShipBlueprint& ship, std::string_view name) {
    constexpr const char* SCANNERS = "ADV_SCANNERS";
    const auto& has = ship.augments;
    if (!name.starts_with("PLAYER_SHIP_") || int(has.size()) >= AugmentRule::MAX || !settings().on(SCANNERS_ON))
        return {};
    if (std::find(has.begin(), has.end(), SCANNERS) != has.end()) return {};
    ShipBlueprint with = ship;
    with.augments.emplace_back(SCANNERS);
    return with;
}
