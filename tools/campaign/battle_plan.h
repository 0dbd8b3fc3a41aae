// How the captain fights. The ship's own commander shares out power, sends the crew to work and runs the machines; the
// guns follow a plan: volleys leave together, for the rooms that count, beams wait until the enemy's shields are down,
// and missiles are for those whom nothing else hurts.
#pragma once

#include <memory>

class Combat;
class ShipAI;
class ShipState;
class WeaponState;

class BattlePlan {
  public:
    BattlePlan(Combat& fought, ShipState& commanded);
    ~BattlePlan();

    /// Orders for the next step. `enemy`: whoever is there, or none.
    void command(const std::shared_ptr<ShipState>& enemy, bool fighting);

  private:
    void consider_boarding(const ShipState& enemy);
    bool holds(const WeaponState& weapon, const ShipState& target) const;
    bool waits_for_others(const WeaponState& weapon) const;
    void aim(WeaponState& weapon, const std::shared_ptr<ShipState>& target) const;

    Combat& combat_;
    ShipState& ship_;
    std::unique_ptr<ShipAI> commander_;
};
