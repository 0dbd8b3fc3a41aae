// Looks at a battle after each step and tells what must never happen.
#pragma once

#include <map>
#include <string>

class Combat;
class ShipState;

class Witness {
  public:
    static constexpr double OLDEST_SHOT = 60.0;      // game seconds
    static constexpr double LONGEST_TELEPORT = 10.0; // game seconds

    explicit Witness(const Combat& watched)
        : combat_(watched) {}

    /// Empty when all is well.
    std::string look();

  private:
    std::string look_at(const ShipState& ship) const;
    std::string look_at_slots(const ShipState& ship) const;
    std::string look_at_crews() const;
    std::string look_at_shots();

    const Combat& combat_;
    std::map<int, double> launched_; // game time at which each shot was first seen
};
