// The jump from one beacon to the next. The ship shrinks and is gone, the screen is built anew for the other beacon, and
// the ship comes back. While it leaves, the run is already there, and the fight that it leaves stands still.
#pragma once

class GameScreen;

class JumpAnimation {
  public:
    static constexpr double PHASE_SECONDS = 2.0; // once to leave, once to arrive

    bool running() const { return phase_ != Phase::NONE; }
    bool leaving() const { return phase_ == Phase::LEAVE; }

    void start(GameScreen& screen);
    /// One frame of a running jump. It waits while a menu is open.
    void update(GameScreen& screen, double seconds);

  private:
    enum class Phase { NONE, LEAVE, ARRIVE };

    void begin(GameScreen& screen, Phase phase);
    void show(GameScreen& screen) const;
    void finish(GameScreen& screen);

    Phase phase_ = Phase::NONE;
    double seconds_ = 0; // into the phase
};
