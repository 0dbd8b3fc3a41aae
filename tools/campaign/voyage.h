// One campaign from the first beacon to its end, without a window.
#pragma once

#include "ship/difficulty.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct FightResult {
    std::string enemy; // its blueprint
    int sector = 1;
    int hull_lost = 0;
    double seconds = 0;
    bool lost = false; // the voyage ended there
};

struct VoyageResult {
    std::string ship;
    std::string end;   // see `result_word`, or "adrift"
    std::string fault; // what must never happen; empty when all is well
    int sector = 1;    // reached
    int beacons = 0;
    int ships = 0; // defeated
    int scrap = 0;
    int score = 0;
    int naps = 0;
    double seconds = 0; // of game time
    std::vector<FightResult> fights;
    std::map<std::string, int> events; // how often each was met
    int stores = 0;
    int openings = 0;    // beacons seen for the first time
    int read_before = 0; // of them: they opened with a text that he knew
    uint64_t digest = 0; // equal campaigns have equal numbers
};

/// With `naps` the captain leaves the game at random moments: the campaign is saved, and the restored one goes on.
VoyageResult play_voyage(const std::string& ship, Difficulty difficulty, uint64_t seed, bool naps = false);
