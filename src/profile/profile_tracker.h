// Counts what happens in a run, in the run and in the player's profile, and closes finished runs into the profile.
#pragma once

#include "core/hooks.h"

#include <string>
#include <vector>

class RunState;

class ProfileTracker {
  public:
    ProfileTracker();

    /// The player gives the run up.
    void abandon(RunState& run);

  private:
    void reached_sector(RunState& run, int number);
    void close(RunState& run, const std::string& kind);

    std::vector<Subscription> listens_;
};

/// From now on every run counts for the player's profile.
void follow_runs();
/// That of the running program (see `core/services.h`).
ProfileTracker& profile_tracker();
