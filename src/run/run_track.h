// What a run counts for the player's statistics and achievements. Those who listen to the hooks fill it; it is saved
// with the run.
#pragma once

#include "core/ordered_map.h"

#include <string>
#include <string_view>

/// What the achievements of a run need to remember.
struct RunAchievements {
    OrderedMap<std::string, int> flags; // what happened how often; one that is missing counts 0
    int min_hull = 0;                   // the lowest since the last arrival at a beacon
    // As it was at that arrival.
    int base_crew = -1; // below 0: there was none yet
    int base_hull = -1;
    int base_killed = 0;
    int dmg_cloaked = 0;        // of shots that missed the cloaked ship
    bool dmg_uncloaked = false; // the enemy was damaged while the ship was not cloaked
    int failed_dodges = 0;      // in a row
    bool enemy_hostile = false; // at the last step of the fight
};
template <class V> void fields(V& v, RunAchievements& a) {
    v("flags", a.flags);
    v("min_hull", a.min_hull);
    v("base_crew", a.base_crew);
    v("base_hull", a.base_hull);
    v("base_killed", a.base_killed);
    v("dmg_cloaked", a.dmg_cloaked);
    v("dmg_uncloaked", a.dmg_uncloaked);
    v("failed_dodges", a.failed_dodges);
    v("enemy_hostile", a.enemy_hostile);
}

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

    RunAchievements ach;

    void add_flag(std::string_view name) { ++ach.flags[std::string(name)]; }
    int flag(std::string_view name) const {
        const int* found = ach.flags.find(name);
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
    v("ach", t.ach);
}
