// Aims the weapons of a ship that no player commands.
//
// A charged weapon gets a point in a room for each of its shots; the driver then fires it. How often the gunner goes
// for a system that matters depends on the difficulty.
#pragma once

#include "core/handle.h"
#include "core/vec2.h"
#include "ship/system_name.h"

#include <vector>

class Rng;
class ShipState;
class WeaponState;

class Gunner {
  public:
    Gunner(ShipState& ship, Rng& rng)
        : ship_(ship)
        , rng_(rng) {}

    /// Aims whatever is ready.
    void aim_weapons(const Handle<ShipState>& target);
    /// The cloak went up: chance decides whether the weapons go on firing below it.
    void on_cloaked();

    /// Centres of rooms, in as many different ones as there are.
    std::vector<Vec2> pick_points(const ShipState& target, int count);
    /// The key of the system to aim at; empty for any room.
    SystemName prioritize_system(const ShipState& target);
    /// What a clever gunner wants to hit just now.
    std::vector<SystemName> key_targets(const ShipState& target) const;

  private:
    struct ChargeGoal {
        Handle<WeaponState> weapon;
        int level; // of charge, at which it fires next
    };

    void aim(WeaponState& weapon, int crew_level, const std::shared_ptr<ShipState>& target);
    ChargeGoal& charge_goal(const std::shared_ptr<WeaponState>& weapon);
    int draw_charge_goal(const WeaponState& weapon);
    bool wants_to_fire(const WeaponState& weapon, int crew_level, int goal);
    Vec2 pick_point(const ShipState& target);

    ShipState& ship_;
    Rng& rng_;
    std::vector<ChargeGoal> charge_goals_;
    bool firing_while_cloaked_ = false;
};
