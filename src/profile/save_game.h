// The file of the campaign in progress. It is written when the player leaves the game, and gone when the campaign ends.
//
// One life stays one life: a campaign that goes on has no save to go back to. For a crash there is a copy beside it, of
// the moment when it was last continued or entered a sector; the next start of the program takes it back.
//
// A campaign may need another copy of the game data, or a newer program. Nothing is written over its file.
#pragma once

#include "core/hooks.h"
#include "core/value.h"
#include "run/run_setup.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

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
    /// None, with the reason for the player, when the campaign cannot go on.
    std::optional<Value> read(std::string& problem) const;
    /// Another campaign begins: the saved one is given up. One that cannot go on now waits under a name of its own.
    void make_room() const;
    /// A campaign that waits is there again, when it can go on and no other one can.
    void take_back_waiting() const;
    /// The campaign goes on: its save becomes the copy.
    void set_aside() const;
    void remove() const;
    /// The campaign is over or given up. While the profile that counts it is in no file, its save stays as the copy: after
    /// a crash it goes on, for what it has won would be nowhere.
    void remove_closed() const;
    /// The profile in its file counts the campaign of that seed: its save goes, if this is it.
    void remove_dead(int64_t seed) const;

    std::string path;
    bool persist = false;   // whether files are written and deleted
    std::string last_error; // for the player; empty after a success

  private:
    std::string copy() const { return path + ".last"; }
    void let_wait() const;

    Subscription run_ended_;
};

/// The files of campaigns that once were at this path, and wait until they can go on.
std::vector<std::string> waiting_saves(const std::string& path);
/// Deletes a file of the player's, and the copy for a crash.
void remove_player_file(const std::string& path);

/// That of the running program (see `core/services.h`).
SaveGame& save_game();
