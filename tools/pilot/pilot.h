// Plays by mouse and keyboard: mostly what a player would do, now and then anything at all. It knows only what its eyes
// read off the screen.
//
//     Pilot pilot(stage, tally, seed);
//     while (!pilot.finished() && pilot.judge.fault.empty()) pilot.turn();
#pragma once

#include "core/random.h"
#include "eyes.h"
#include "judge.h"
#include "support/stage.h"

#include <cstdint>
#include <map>
#include <string>

struct Tally;

class Pilot {
  public:
    Pilot(Stage& stage, Tally& tally, uint64_t seed);

    /// One thing that a player does, and the time that it takes.
    void turn();
    /// The end was shown, and the pilot has found the way out of it; or the program ended itself.
    bool finished() const;

    Judge judge;
    double seconds = 0; // of play

  private:
    void wait(int frames);
    void use(const Control& control);

    // Over the battle.
    void use_window();
    void watch_for_traps(const std::string& window);
    // In the battle.
    void fight();
    void aim(Key weapon);
    void send_crew();
    void use_hud();
    // At random.
    void do_anything();
    void hold_button();
    void hold_key();
    void expect_to_stay(const std::string& before, const std::string& opened);
    void pause_and_watch();
    Vec2 anywhere();
    Key any_key();
    bool chance(double share) { return rng_.real() < share; }

    Stage& stage_;
    Tally& tally_;
    Rng rng_;
    Eyes eyes_;
    std::string window_; // in the turn before
    /// By window, since the battle was last free of them: the pause menu, opened over a window, is no way out of it.
    std::map<std::string, int> turns_in_;
    bool saw_end_ = false;
};
