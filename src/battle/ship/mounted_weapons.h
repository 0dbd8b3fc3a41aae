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
    /// Those on one piece of a wreck, which began at `start` on the hull and lies at `place` now.
    void draw_on_piece(const ShipFrame& frame, int piece, Vec2 start, const Transform& place) const;
    /// The topmost weapon at a point; none beside them.
    WeaponPtr at(const ShipState& ship, Vec2 point) const;

    /// 0 inside the hull, 1 out.
    double slide_of(const WeaponState& weapon) const;

  private:
    std::unordered_map<const WeaponState*, double> slides_;
};
