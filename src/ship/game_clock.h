// Game time: 16 ticks are one game second. Every fixed step of a battle is turned into ticks here.
#pragma once

class GameClock {
  public:
    static constexpr double BASE = 16.0;      // ticks per game second
    static constexpr double MAX_FACTOR = 0.5; // most ticks of one step at normal speed

    /// Ticks to simulate for a step or frame of `delta` reported seconds. Long frames slow the game down rather than
    /// making it jump.
    static double factor(double delta, int speed_level = 0);
    /// The same time without the time scale: what clocks of the interface run on.
    static double real_delta(double delta);
};

constexpr double seconds_of(double ticks) { return ticks / GameClock::BASE; }
