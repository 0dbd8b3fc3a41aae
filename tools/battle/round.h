// One battle between two ships that command themselves.
#pragma once

#include "combat/combat.h"

#include <cstdint>
#include <string>

struct RoundResult {
    std::string end;   // "left wins", "right wins" or "draw"
    std::string fault; // what must never happen; empty when all is well
    double seconds = 0;
    uint64_t digest = 0; // equal for equal battles, whatever the build
};

class Round {
  public:
    static constexpr double LONGEST = 210.0; // seconds

    /// The left ship fights on the player's side.
    Round(const std::string& left, const std::string& right, uint64_t seed);
    /// To the end of an explosion, of a side's crew, or of the time.
    RoundResult play();
    std::vector<std::shared_ptr<ShipState>> ships() const { return {left_, right_}; }

  private:
    bool crew_lost(bool players) const;
    /// Empty while the fight goes on.
    std::string end() const;

    std::shared_ptr<ShipState> left_;
    std::shared_ptr<ShipState> right_;
    Combat combat_;
    double seconds_ = 0;
    bool left_had_crew_ = false;
    bool right_had_crew_ = false;
};
