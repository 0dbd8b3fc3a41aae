// All guns on a hull: how far each has slid out, and an enemy's charge bars.
#pragma once

#include "battle/weapon_art.h"

#include <unordered_map>

struct ShipFrame;

class MountedWeapons {
  public:
    explicit MountedWeapons(const ShipState& ship);

    /// `all_out`: also those without power.
    void update(const ShipState& ship, double seconds, bool all_out);
    void draw(const ShipFrame& frame, bool shown_charged) const;
    void charge_bars(const ShipFrame& frame) const;
    /// The topmost weapon at a point; none beside them.
    WeaponPtr at(const ShipState& ship, Vec2 point) const;

    /// 0 inside the hull, 1 out.
    double slide_of(const WeaponState& weapon) const;

  private:
    std::unordered_map<const WeaponState*, double> slides_;
};
