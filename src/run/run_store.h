
// A store at a beacon and how its goods are drawn.
#pragma once

#include "gamedata/event_db.h"

#include <string>

class Rng;

class RunStore {
  public:
    /// One name, the rarer the less often; "" when there is nothing to draw from.
    static std::string pick_weighted(const RarityTable& table, Rng& rng);
};
