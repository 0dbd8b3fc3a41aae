// What a hit did: shown as numbers by the views, read by statistics and mods.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct HitOutcome {
    int room = -1;
    int hull = 0;   // before the filter `damage_hull`
    int system = 0; // before the filter `damage_system`
    int ion = 0;
    int crew = 0; // members hit
    bool fire = false;
    bool breach = false;
    std::vector<std::string> resisted; // augments that stopped a part of the hit
    bool lockdown = false;
    bool shard = false; // struck by a crystal shard
};

struct BeamOutcome : HitOutcome {
    int tile = -1;
    bool new_room = false; // another room than at the step before
    int killed = 0;
};

/// What the last hit on the super shield did.
struct SuperHit {
    int lost = 0;
    int total = 0;
    bool resisted = false;
};
