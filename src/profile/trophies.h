// What the player has achieved, as far as screens show it. The player's profile answers.
#pragma once

#include <string_view>

class Trophies {
  public:
    virtual ~Trophies() = default;

    virtual bool has_achievement(std::string_view id) const = 0;
    /// The highest difficulty (0 to 2) of a victory with that ship and layout; -1 without one. Layout -1 is any.
    virtual int ship_victory(int ship, int layout = -1) const = 0;
    virtual bool quest_done(int ship) const = 0;
};
