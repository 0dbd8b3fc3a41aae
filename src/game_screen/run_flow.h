// How a run goes on while its battle is shown: the jump to another beacon, the next enemy, the run's own clock.
#pragma once

#include "game_screen/jump_animation.h"

class GameScreen;

class RunFlow {
  public:
    /// Once a frame. False: the battle on the screen is over, and the rest of this frame with it.
    bool update(GameScreen& screen, double seconds);
    const JumpAnimation& jump() const { return jump_; }

  private:
    void jump_on(GameScreen& screen);
    /// The run has gone on to another place or another enemy.
    bool follow_run(GameScreen& screen);

    JumpAnimation jump_;
    bool map_was_open_ = false; // in the frame before
};
