// Counts what happens in a run, in the run and in the player's profile, and closes runs into the profile.
#pragma once

#include "core/hooks.h"

#include <vector>

class RunState;
class ShipState;

class ProfileTracker {
  public:
    ProfileTracker();

    /// The player gives the run up.
    void abandon(RunState& run);

  private:
    std::vector<Subscription> listens_;
};

/// From now on every run counts for the player's profile.
void follow_runs();
/// Whether it does, and goes on.
bool is_tracked(const RunState& run);
/// The run in play, while it counts.
RunState* tracked_run();
/// The same, when the player flies this ship.
RunState* run_of_player(const ShipState& ship);
/// That of the running program (see `core/services.h`).
ProfileTracker& profile_tracker();
