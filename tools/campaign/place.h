// The space around the player's ship at one beacon, with whoever is met there. Both ships command themselves.
#pragma once

#include "battle_plan.h"
#include "combat/combat.h"
#include "run/run_state.h"

#include <optional>

class Place {
  public:
    static constexpr double STEP = 1.0 / 32; // seconds: the longest step of a fight

    explicit Place(RunState& here);

    /// The run has not moved on to another place or another enemy.
    bool is_current() const;
    /// One step of the fight and of the run.
    void step();
    /// Crew at work: something burns, leaks or is broken, somebody is hurt or abroad.
    bool unrest() const;
    /// Takes over what keeps the ship from leaving: left alone, the crew stay out of rooms without air, and an ion storm
    /// leaves the engines without power.
    void help_out();

    Combat combat;
    SpacePtr enemy; // none where nobody is met

  private:
    RunState& run_;
    int arrival_;
    int enemy_serial_;
    std::optional<BattlePlan> plan_; // until he has to help out himself
};
