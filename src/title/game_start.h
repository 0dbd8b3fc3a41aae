// What the title hands to the game screen before it switches there. It lives as long as the program does: a game screen
// that is loaded again finds what the last one was started with.
#pragma once

#include "run/run_setup.h"

#include <optional>
#include <string>

struct GameStart {
    bool run_mode = false; // a campaign; else a single battle
    std::string player_ship_name = "PLAYER_SHIP_HARD";
    std::optional<RunSetup> run_setup; // none outside a campaign
    bool ready = false;                // a single battle waits for its player, guns on, against an enemy as he comes
    bool calibrate_hud = false;        // the next load calibrates the HUD, and takes this back
    bool debug_visible = false;
    bool routed = false; // the command line has led into the game, which it does once
    // The next title begins there, and takes this back.
    bool open_hangar = false;
    bool open_options = false;
    bool random_runs = false; // the command line no longer says how a new run begins: one was played already
};

/// The next game is a campaign that begins as the hangar says.
void begin_campaign(const RunSetup& setup);
/// The next game is a single battle, with the ship of the last campaign, whatever that one's difficulty.
void begin_battle();

/// Of the running program (see `core/services.h`).
GameStart& game_start();
