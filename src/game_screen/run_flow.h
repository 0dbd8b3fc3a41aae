// How a run goes on while its battle is shown: the jump to another beacon, the next enemy, the run's own clock.
#pragma once

#include "game_screen/jump_animation.h"

class GameScreen;

class RunFlow {
  public:
    /// Each fixed step of the fight, in reported seconds.
    void step(double seconds);
    /// Once a frame. False: the battle on the screen is over, and the rest of this frame with it.
    bool update(GameScreen& screen, double seconds);
    const JumpAnimation& jump() const { return jump_; }

  private:
    void jump_on(GameScreen& screen);
    /// The run has gone on to another place or another enemy.
    bool follow_run(GameScreen& screen);
    void let_run_pass(GameScreen& screen, int steps) const;

    JumpAnimation jump_;
    bool map_was_open_ = false; // in the frame before
    int steps_ = 0;             // of the fight, since then
    double step_seconds_ = 0;
};
