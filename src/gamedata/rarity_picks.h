// Draws by rarity: the rarer a name, the less often it comes.
#pragma once

#include "gamedata/event_db.h"

#include <string>

class Rng;

/// One name, "" when there is nothing to draw from. The table is walked as it stands.
std::string pick_in_order(const RarityTable& table, Rng& rng);
/// The same by the alphabet, whatever the order of the files.
std::string pick_weighted(const RarityTable& table, Rng& rng);
/// A race drawn from the table, or from the crew rarities of the event files when it is empty.
std::string random_race(const RarityTable& table, Rng& rng);
