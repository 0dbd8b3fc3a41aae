#include "run/upgrade_session.h"

#include "core/text.h"
#include "gamedata/markup.h"
#include "gamedata/system_info.h"
#include "gamedata/varn_data.h"
#include "ship/ship_state.h"

int UpgradeSession::max_level(const ShipState& ship, std::string_view system_id) {
    for (const Attrs& entry : tags(varn_data().ship_blueprint_text(ship.blueprint.name), system_id))
        if (const std::string_view most = entry["max"]; !most.empty()) return parse_int(most);
    return system_info(system_id).max;
}
