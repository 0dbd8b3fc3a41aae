// What a run counts for the player's statistics and achievements. Those who listen to the hooks fill it; it is saved
// with the run.
#pragma once

#include "core/ordered_map.h"

#include <string>
#include <string_view>

struct RunTrack {
    double time = 0; // seconds of fights
    int damage_dealt = 0;
    int damage_taken = 0;
    OrderedMap<std::string, int> ships_destroyed; // by class
    int crew_lost = 0;
    int enemy_crew_killed = 0;
    int jumps = 0;
    int dodges = 0;
    int max_sector = 1;

    /// What happened how often, for the achievements. A flag that is missing counts 0.
    OrderedMap<std::string, int> flags;

    void add_flag(std::string_view name) { ++flags[std::string(name)]; }
    int flag(std::string_view name) const {
        const int* found = flags.find(name);
        return found ? *found : 0;
    }
};

template <class V> void fields(V& v, RunTrack& t) {
    v("time", t.time);
    v("damage_dealt", t.damage_dealt);
    v("damage_taken", t.damage_taken);
    v("ships_destroyed", t.ships_destroyed);
    v("crew_lost", t.crew_lost);
    v("enemy_crew_killed", t.enemy_crew_killed);
    v("jumps", t.jumps);
    v("dodges", t.dodges);
    v("max_sector", t.max_sector);
    v("flags", t.flags);
}
