// What the campaign would add to a battle: the hazard of the beacon, and the surges of the flagship.
#pragma once

#include "combat/flagship_rule.h"
#include "combat/hazard_env.h"
#include "core/random.h"

#include <cstdint>
#include <memory>
#include <vector>

class Combat;
class HazardRule;
class ShipState;

class Surroundings {
  public:
    /// The left ship is the player's.
    Surroundings(Combat& combat, Env environment, uint64_t seed);
    /// One fixed step of `delta` reported seconds.
    void tick(double delta);

  private:
    void prepare_flagship();

    Combat& combat_;
    Rng rng_;
    std::vector<std::shared_ptr<ShipState>> ships_;
    std::shared_ptr<HazardRule> hazard_;
    BossFight boss_;
};
