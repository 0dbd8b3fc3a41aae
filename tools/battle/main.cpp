// Plays battles without a window, to see that they hold together and to read what happens in them:
//
//     build/release/battle --battles=1000 --seed=1                          random pairs
//     build/release/battle --ships=PLAYER_SHIP_HARD,REBEL_FAT --trace       one battle, told line by line
//
// Battle n of a row is the only battle of seed + n - 1. The same seed gives the same battle in every build; the number
// at the end of its line says so. The program ends with 1 when something happened that must never happen.
#include "combat/trace.h"
#include "core/command_line.h"
#include "core/format.h"
#include "core/random.h"
#include "core/services.h"
#include "core/text.h"
#include "gamedata/markup.h"
#include "gamedata/varn_data.h"
#include "round.h"
#include "ship/ship_state.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <map>

namespace {
using Clock = std::chrono::steady_clock;

struct Pair {
    std::string left;
    std::string right;
};

std::vector<std::string> all_ships() {
    std::vector<std::string> names;
    for (const char* file :
         {"data/blueprints.xml", "data/dlcBlueprints.xml", "data/autoBlueprints.xml", "data/bosses.xml"})
        for (const Element& ship : elements(varn_data().bare_text(file), "shipBlueprint"))
            names.emplace_back(ship.attrs["name"]);
    return names;
}

/// Any ship against any that is not made for the player.
Pair random_pair(const std::vector<std::string>& ships, Rng rng) {
    std::vector<std::string> enemies;
    for (const std::string& name : ships)
        if (!name.starts_with("PLAYER_SHIP")) enemies.push_back(name);
    const auto any = [&](const std::vector<std::string>& of) { return of[size_t(rng.below(int(of.size())))]; };
    std::string left = any(ships);
    return {std::move(left), any(enemies)};
}

/// Plays it out and adds to its result whatever did not end with it.
RoundResult play(const Pair& pair, uint64_t seed) {
    RoundResult result;
    std::vector<std::weak_ptr<ShipState>> ships;
    {
        Round round(pair.left, pair.right, seed);
        result = round.play();
        for (const ShipPtr& ship : round.ships()) ships.push_back(ship);
    }
    for (const auto& ship : ships)
        if (result.fault.empty() && !ship.expired()) result.fault = "a ship outlives its battle";
    return result;
}

int run(const std::vector<std::string>& ships, const std::optional<Pair>& chosen, int battles, uint64_t first_seed) {
    const auto begin = Clock::now();
    std::map<std::string, int> ends;
    double game_seconds = 0;
    int faults = 0;
    for (int i = 0; i < battles; ++i) {
        const uint64_t seed = first_seed + uint64_t(i);
        const Pair pair = chosen ? *chosen : random_pair(ships, Rng(seed));
        const RoundResult result = play(pair, seed);
        std::printf("seed %-6llu %-26s %-26s %-10s %6.1f s  %016llx\n", (unsigned long long)seed, pair.left.c_str(),
                    pair.right.c_str(), result.end.c_str(), result.seconds, (unsigned long long)result.digest);
        if (!result.fault.empty()) std::printf("    FAULT: %s\n", result.fault.c_str());
        faults += !result.fault.empty();
        ++ends[result.end];
        game_seconds += result.seconds;
    }
    const double seconds = std::chrono::duration<double>(Clock::now() - begin).count();
    std::printf("%d battles, %d faults:", battles, faults);
    for (const auto& [end, count] : ends) std::printf(" %s %d,", end.c_str(), count);
    std::printf(" %.0f s each, %.0f times real time\n", game_seconds / battles, game_seconds / seconds);
    return faults > 0 ? 1 : 0;
}
}

int main(int count, char** args) {
    setenv("VARN_DATA", "sample/varn-data", 0);
    Services services;
    services.make<CommandLine>(count, args);
    varn_data().sounds().muted = true;
    Trace::verbose = command_line().has("--trace");

    const std::vector<std::string> ships = all_ships();
    if (ships.empty()) {
        std::fputs("No game data: run this in the project's folder, or name a folder in VARN_DATA.\n", stderr);
        return 1;
    }
    std::optional<Pair> chosen;
    if (const auto names = command_line().value("--ships=")) {
        const size_t comma = names->find(',');
        if (comma != names->npos)
            chosen = {std::string(names->substr(0, comma)), std::string(names->substr(comma + 1))};
        if (!chosen || !varn_data().has_ship_blueprint(chosen->left) ||
            !varn_data().has_ship_blueprint(chosen->right)) {
            std::fputs("--ships= needs the names of two ship blueprints: --ships=A,B\n", stderr);
            return 1;
        }
    }
    return run(ships, chosen, std::max(command_line().number("--battles=", 1), 1),
               uint64_t(command_line().number("--seed=", 1)));
}
