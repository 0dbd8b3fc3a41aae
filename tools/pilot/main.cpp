// Plays the game as its player does, by mouse and keyboard alone, in a window that paints nothing:
//
//     build/release/pilot --sandbox --runs=100 --seed=1        single battles, each to its end
//     build/release/pilot --run --runs=10 --seed=1             campaigns
//
// Run n of a row is the only one of seed + n - 1. The program ends with 1 when something happened that never may, and
// leaves a picture of that moment.
#include "core/command_line.h"
#include "core/files.h"
#include "core/log.h"
#include "core/png.h"
#include "core/random.h"
#include "core/services.h"
#include "engine/frame_host.h"
#include "game_screen/scenario.h"
#include "gamedata/varn_data.h"
#include "hud/tooltip_layer.h"
#include "ombrel/scenes.h"
#include "pilot.h"
#include "ship/crew/crew_identity.h"
#include "tally.h"
#include "title/game_start.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace {
constexpr const char* HELP = R"(pilot --sandbox | --run  [--runs=N] [--seed=S] [--minutes=M]

Plays battles (--sandbox) or campaigns (--run) by mouse and keyboard events, in a window that paints nothing, and ends
with 1 when something happens that never may. A run ends with its battle or campaign, or after M minutes of play.

It notices: crashes; people, shots, systems and numbers that make no sense; a paused battle in which something moves; a
window that no input leaves; a window that takes a press or key held since before it opened.

Not yet: a click that reaches two widgets; touch screens; the title's menu, mods, options and saves; dragging on purpose
(it drags at random); a captain who gets far in a campaign.
)";

struct Result {
    std::string fault; // empty when all is well
    std::string picture;
    std::string end;
    double seconds = 0;
};

/// Everything that outlives a battle begins anew, so that each run can be repeated alone.
void begin_anew(bool campaign, uint64_t seed) {
    command_line().set({campaign ? "--run" : "--sandbox", "--seed=" + std::to_string(seed), "--demo-profile"});
    varn_data().sounds().muted = true;
    CrewIdentity::rng().set_seed(seed);
    global_rng().set_seed(seed);
    if (campaign) return;
    const auto ours = sandbox_player_ships(), theirs = sandbox_enemy_ships();
    Rng rng(seed);
    game_start().player_ship_name = ours[size_t(rng.below(int(ours.size())))];
    scenario().enemy_ship_name = theirs[size_t(rng.below(int(theirs.size())))];
    scenario().choose_weapons(weapon_presets()[size_t(rng.below(int(weapon_presets().size())))].name);
    scenario().choose_drones(drone_presets()[size_t(rng.below(int(drone_presets().size())))].name);
}

/// Where the picture lies; empty when there is no way to paint one.
std::string save_picture(const Tree& tree, uint64_t seed) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const auto painter = open_window("pilot");
    if (!painter) return "";
    const Image image = painter->picture(tree.canvas(), tree.window_transform(), tree.canvas_size());
    const auto file = std::filesystem::temp_directory_path() / ("pilot-" + std::to_string(seed) + ".png");
    return write_file(file.string(), encode_png(image)) ? file.string() : "";
}

Result play(bool campaign, uint64_t seed, double limit, Tally& tally) {
    Services services;
    const LogCapture log;
    begin_anew(campaign, seed);
    add_all_scenes();
    Stage stage;
    stage.add<FrameHost>();
    stage.add<TooltipLayer>();
    Pilot pilot(stage, tally, seed);
    stage.frame();
    while (!pilot.finished() && pilot.judge.fault.empty() && pilot.seconds < limit) pilot.turn();

    Result result{.fault = pilot.judge.fault, .seconds = pilot.seconds};
    result.end = log.has("GAME OVER") ? "lost" : log.has("VICTORY") ? "won" : pilot.finished() ? "left" : "time is up";
    if (!result.fault.empty()) result.picture = save_picture(stage.tree, seed);
    return result;
}

void report(const Result& result) {
    std::printf("%6.0f s  %s\n", result.seconds, result.end.c_str());
    if (result.fault.empty()) return;
    std::printf("    FAULT: %s\n", result.fault.c_str());
    if (!result.picture.empty()) std::printf("    %s\n", result.picture.c_str());
}

void report(const Tally& tally) {
    std::printf("controls that no run has used:\n");
    for (const std::string& name : tally.seen)
        if (!tally.used.contains(name)) std::printf("    %s\n", name.c_str());
}
}

int main(int count, char** args) {
    using Clock = std::chrono::steady_clock;
    setenv("VARN_DATA", "sample/varn-data", 0);
    const CommandLine wanted(count, args);
    const bool campaign = wanted.has("--run");
    if (wanted.has("--help") || campaign == wanted.has("--sandbox")) {
        std::fputs(HELP, stdout);
        return wanted.has("--help") ? 0 : 1;
    }
    const uint64_t first = uint64_t(wanted.number("--seed=", 1));
    const int runs = wanted.number("--runs=", 1);
    const double limit = 60 * wanted.number("--minutes=", campaign ? 60.0 : 10.0);

    const auto begin = Clock::now();
    Tally tally;
    int faults = 0;
    double played = 0;
    for (uint64_t seed = first; seed < first + uint64_t(runs); ++seed) {
        std::printf("seed %-6llu ", static_cast<unsigned long long>(seed));
        std::fflush(stdout); // whatever happens now happens to this one
        const Result result = play(campaign, seed, limit, tally);
        report(result);
        faults += !result.fault.empty();
        played += result.seconds;
    }
    report(tally);
    const double seconds = std::chrono::duration<double>(Clock::now() - begin).count();
    std::printf("%d runs, %d faults, %.0f minutes of play in %.1f s\n", runs, faults, played / 60, seconds);
    return faults > 0 ? 1 : 0;
}
