// Who stopped the battle. Besides the player's own pause there are causes of the game screen. They may overlap: the last
// of them that ends lifts the pause. The player's own they leave alone: whoever finds it leaves no record.
//
//     pauses.begin(combat->paused, PauseCause::MENU);
//     pauses.end(combat->paused, PauseCause::MENU); // runs again only if it ran before
#pragma once

#include <set>

enum class PauseCause {
    WINDOW,    // of a run
    MENU,      // the pause menu
    OPTIONS,   // of mods
    SELECTION, // on a touch screen
    FOCUS,     // another program has the keyboard
};

class PauseRecords {
  public:
    void begin(bool& paused, PauseCause cause);
    void end(bool& paused, PauseCause cause);
    /// The player's own pause, or the end of any.
    void toggle(bool& paused);

    bool has(PauseCause cause) const { return causes_.contains(cause); }
    /// A window stopped the battle, not the player.
    bool for_window() const;
    void forget(PauseCause cause) { causes_.erase(cause); }
    void clear() { causes_.clear(); }

  private:
    std::set<PauseCause> causes_;
};
