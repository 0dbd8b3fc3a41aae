
// How enemy ships are fitted out for the place where they are met.
#pragma once

#include "gamedata/event_db.h"

#include <string>
#include <string_view>

class Rng;

namespace ShipGenerator {
/// The level at which a system that got `power` bars starts.
int start_level(std::string_view system_id, int power);
/// A race drawn from the table, or from the crew rarities of the event files when it is empty.
std::string random_race(const RarityTable& table, Rng& rng);
}
