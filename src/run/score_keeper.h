// What a run achieved, and the points for it.
#pragma once

#include <array>
#include <cstddef>

class ScoreKeeper {
  public:
    enum Stat { SHIPS, BEACONS, SCRAP, CREW, STATS };

    /// All counters to 0. Whether the profile follows them stays.
    void reset(int difficulty_level);
    void add(Stat stat, int amount = 1);
    void add_defeated_ship() { add(SHIPS); }
    void add_explored_location() { add(BEACONS); }
    /// Only what came in counts.
    void add_scrap_collected(int amount);
    void add_crew(int amount = 1) { add(CREW, amount); }
    void set_sector(int n) { sector = n; }

    int ships() const { return current[SHIPS]; }
    int beacons() const { return current[BEACONS]; }
    int scrap() const { return current[SCRAP]; }
    int crew() const { return current[CREW]; }

    static double multiplier(int difficulty_level);
    static int formula(int ships, int beacons, int scrap, int difficulty_level);
    int score() const { return formula(ships(), beacons(), scrap(), difficulty); }

    bool track_profile = false; // what is added here also counts in the player's profile
    std::array<int, STATS> current{};
    int sector = 1; // the highest reached, from 1
    int difficulty = 1;
    bool victory = false;
    bool saved = false; // the profile has it
};

template <class V> void fields(V& v, ScoreKeeper& s) {
    v("track_profile", s.track_profile);
    v("current", s.current);
    v("sector", s.sector);
    v("difficulty", s.difficulty);
    v("victory", s.victory);
    v("saved", s.saved);
}
