// Whatever is in flight between two ships. The driver steps it until it is `dead`.
#pragma once

#include "core/handle.h"
#include "core/vec2.h"
#include "gamedata/item_blueprints.h"
#include "ship/combat_records.h"
#include "ship/damage.h"

#include <memory>

class Rng;
class ShipSpace;
class WeaponState;

class Shot : public std::enable_shared_from_this<Shot> {
  public:
    virtual ~Shot() = default;
    virtual void step(double ticks, Rng& rng) = 0;
    /// How defence drones see it; `NONE`: not at all.
    virtual TargetClass targetable_type() const { return TargetClass::NONE; }
    /// Called when a shot is taken out of the battle before its end (a jump, a new enemy).
    virtual void abandon() {}

    int id = 0; // its number in the battle, from 1; the driver gives it
    Handle<ShipSpace> current_space;
    Vec2 position;
    int depth = 0; // above 0 in front of the ship, below 0 behind it
    bool dead = false;

  protected:
    /// What a hit of this weapon does, in the name of the firing ship's side.
    static Damage damage_of(const WeaponState& weapon, const ShipState& firing);
    /// The two have made peace since it was fired: it spares the target. What belongs to nobody spares none.
    static bool is_called_off(const Handle<ShipState>& owner, const ShipState& target);
};

using ShotPtr = std::shared_ptr<Shot>;
