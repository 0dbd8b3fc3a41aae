// Three players can share a computer: each has a slot, with a profile and a run of its own.
#pragma once

#include "profile/player_profile.h"

#include <memory>
#include <optional>
#include <string>

class ProfileSlots {
  public:
    static constexpr int COUNT = 3;

    /// To be called by each title. From the first time on files are written: the slot of the last time is active again;
    /// at the very first start the player gets all ships.
    void start();
    /// The profile of the active slot, read when it is first asked for.
    PlayerProfile& current();
    /// False when nothing may be written, or when it failed: then the player is told.
    bool save_current();
    /// Before the program ends. False when it failed and the player is told only now: they may want to stay. The next try
    /// ends it.
    bool save_at_end();
    /// It failed the last time: what was won since then is in no file.
    bool unsaved() const { return unsaved_; }
    void select(int slot);

    int active() const { return active_; }
    /// A copy of any slot's profile.
    PlayerProfile profile_of(int slot);
    bool used(int slot) const;    // it has a profile
    bool has_run(int slot) const; // it has a run to go on with
    void unlock_all(int slot);
    void wipe(int slot);

    static std::string cfg_path();
    static std::string profile_path(int slot);
    static std::string save_path(int slot);

    bool persist = false; // whether files are written: not by a second window

  private:
    void use(int slot);
    void write_choice() const;

    bool started_ = false;
    bool unsaved_ = false;
    bool held_back_ = false; // the player wanted to leave, and was told
    int active_ = 0;
    std::optional<PlayerProfile> current_;
};

/// Those of the running program (see `core/services.h`).
ProfileSlots& profile_slots();
/// Of whoever is the current player, also after another slot was chosen.
std::shared_ptr<const Trophies> current_trophies();
