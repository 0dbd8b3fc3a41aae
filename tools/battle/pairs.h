// Who fights whom.
#pragma once

#include "autobattle/autobattle_matchup.h"
#include "combat/hazard_env.h"

#include <string>
#include <vector>

struct Pair {
    std::string left; // fights on the player's side
    std::string right;
    Env hazard = Env::NONE; // of the beacon where they meet
};

std::vector<std::string> all_ships();
/// Any ship against any that is not made for players, every other time at a beacon with some hazard.
Pair random_pair(const std::vector<std::string>& ships, Rng& rng);
/// Both fitted out for a sector and a difficulty that are drawn.
Matchup match(const Pair& pair, Rng& rng);
