// The file of the campaign in progress. It is written when the player leaves the game, and gone when the campaign ends.
//
// One life stays one life: a campaign that goes on has no save to go back to. For a crash there is a copy beside it, of
// the moment when it was last continued or entered a sector; the next start of the program takes it back.
#pragma once

#include "core/hooks.h"
#include "core/value.h"
#include "run/run_setup.h"

#include <cstdint>
#include <optional>
#include <string>

class Combat;
class RunState;

class SaveGame {
  public:
    SaveGame();

    /// A campaign that a crash interrupted is there again, unless another one took its place.
    void take_back_copy() const;
    bool exists() const;
    /// False when nothing was written: the run is over, nothing may be written, or, with `last_error`, it failed. What
    /// was saved before is there still.
    bool save_run(RunState& run, Combat* fight, const std::optional<RunSetup>& setup);
    /// The copy for a crash.
    void keep_copy(RunState& run, const std::optional<RunSetup>& setup) const;
    /// None when there is no file, or none that this program can read.
    std::optional<Value> read() const;
    /// The campaign goes on: its save becomes the copy.
    void set_aside() const;
    /// The campaign is over or given up.
    void remove() const;
    /// The same, when it is the one of that seed.
    void remove_dead(int64_t seed) const;

    std::string path;
    bool persist = false;   // whether files are written and deleted
    std::string last_error; // for the player; empty after a success

  private:
    std::string copy() const { return path + ".last"; }

    Subscription run_ended_;
};

/// Deletes a file of the player's, the copy for a crash, and what a killed program left half written.
void remove_player_file(const std::string& path);

/// That of the running program (see `core/services.h`).
SaveGame& save_game();
