// What the player has achieved, as far as screens show it. The player's profile answers.
#pragma once

#include <string_view>

class Trophies {
  public:
    virtual ~Trophies() = default;

    /// The difficulty (0 to 2) at which the achievement was earned; -1 while it is not.
    virtual int achievement_difficulty(std::string_view id) const = 0;
    bool has_achievement(std::string_view id) const { return achievement_difficulty(id) >= 0; }
    /// Since the last run began. Victories of a ship count too, as its first blueprint with "_VICTORY".
    virtual bool is_new(std::string_view id) const = 0;
    /// The highest difficulty (0 to 2) of a victory with that ship and layout; -1 without one. Layout -1 is any.
    virtual int ship_victory(int ship, int layout = -1) const = 0;
    virtual bool quest_done(int ship) const = 0;
};

/// Of a player who has won nothing yet.
class NoTrophies final : public Trophies {
  public:
    int achievement_difficulty(std::string_view) const override { return -1; }
    bool is_new(std::string_view) const override { return false; }
    int ship_victory(int, int) const override { return -1; }
    bool quest_done(int) const override { return false; }
};
