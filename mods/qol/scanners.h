// Gives player ships long-range scanners from the start of a run, if they have a free place for augments.
#pragma once

#include "core/hooks.h"
#include "gamedata/ship_blueprint.h"

#include <string_view>

FilterAnswer<ShipBlueprint> add_scanners(const ShipBlueprint& ship, std::string_view name);
