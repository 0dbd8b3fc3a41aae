// A simple captain: looks for something new while the fleet is far, repairs and refuels where it is sold, and buys what
// every ship needs. Everything he does goes through `RunState::apply`, like a player's clicks.
#pragma once

#include "core/random.h"

class RunState;

class Captain {
  public:
    Captain(RunState& commanded, uint64_t seed)
        : run_(commanded)
        , rng_(seed) {}

    /// Takes one of the open choices.
    void answer();
    void shop();
    /// Buys upgrades, and sends away whoever is too many.
    void manage_ship();
    /// Leaves, or waits for fuel. False when the run lets him do neither.
    bool travel();

  private:
    bool needs_power() const;
    int jumps_until_taken(int id) const;
    int way_to(int from, int to) const;
    int next_beacon();
    bool choose_sector();

    RunState& run_;
    Rng rng_;
};
