// A window has just opened: the click or key that is still on its way was meant for what it covers.
#pragma once

#include "ship/game_clock.h"

class AnswerDelay {
  public:
    static constexpr double SECONDS = 0.3;

    void start() { shown_for_ = 0; }
    /// In every further frame.
    void pass(double seconds) { shown_for_ += GameClock::real_delta(seconds); }
    /// The window takes no answer yet. The player may have chosen in the options to do without.
    bool running() const;

  private:
    double shown_for_ = 0; // seconds
};
