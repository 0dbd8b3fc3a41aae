// Plays by mouse and keyboard, or by fingers alone: mostly what a sensible player would do, now and then anything at all.
// It knows only what its eyes read off the screen.
//
//     Pilot pilot(stage, tally, {.seed = 7});
//     while (!pilot.finished() && pilot.judge.fault.empty()) pilot.turn();
#pragma once

#include "core/random.h"
#include "eyes.h"
#include "judge.h"
#include "support/stage.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

struct Tally;

class Pilot {
  public:
    struct Manner {
        uint64_t seed = 0;
        double wildness = 0.1;                       // how much of what it does is done at random, from 0 to 1
        std::string_view goal = "end of the battle"; // the window that ends the run
        bool fingers = false;
    };
    Pilot(Stage& stage, Tally& tally, const Manner& manner);

    /// One thing that a player does, and the time that it takes.
    void turn();
    /// The end was shown, and the pilot has found the way out of it; or the program ended itself.
    bool finished() const;
    bool saw_end() const { return saw_end_; }

    Judge judge;
    double seconds = 0; // of play

  private:
    void wait(int frames);
    void click(Vec2 at, MouseButton button = MouseButton::LEFT);
    void drag(Vec2 from, Vec2 to);
    // What both have: fingers know no other button than the left one.
    void put_down(Vec2 at, MouseButton button);
    void slide(Vec2 to);
    void lift(MouseButton button);
    /// By its key; with fingers by the control of that name.
    void command(Key key, std::string_view control);
    bool chance(double share) { return rng_.real() < share; }

    // Windows.
    void use(const ScreenControl& control);
    void use_window();
    void leave(const std::vector<ScreenControl>& controls);
    void answer_what_follows(const std::string& used);
    /// After something that has to lead on.
    void expect_change(const std::string& done, const std::string& page_before);
    void watch_for_traps();
    // In the battle.
    /// Slides the scene towards a point beside the canvas.
    bool in_view(Vec2 at);
    void select_all();
    void fight();
    void aim();
    void board();
    void command_crew();
    void use_hud();
    void travel();
    void pause_and_watch();
    // At random.
    void do_anything();
    void hold_button();
    void hold_key();
    void look_away();
    void do_anything_by_touch();
    void use_two_fingers();
    void fold();
    void expect_to_stay(const std::string& before, const std::string& opened);
    Vec2 anywhere();
    Key any_key();

    Stage& stage_;
    Tally& tally_;
    Rng rng_;
    Manner manner_;
    Vec2 finger_; // where it was last
    Eyes eyes_;
    std::string window_; // at the beginning of the turn
    /// By window, since the battle was last free of them: the pause menu, opened over a window, is no way out of it.
    std::map<std::string, int> turns_in_;
    bool stations_known_ = false; // of the crew
    std::string ignored_;         // what was done in vain, and where
    int times_ignored_ = 0;       // in a row
    std::string last_page_;
    double led_on_at_ = 0; // `seconds` when something last led on
    bool saw_end_ = false;
};
