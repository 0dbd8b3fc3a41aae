// Keeps the player's drones out and powered while an enemy is there, like autofire does with weapons. What he switches
// off by hand stays off. Each ship has a switch of its own, which is forgotten with the ship.
#pragma once

#include "core/handle.h"

#include <vector>

class Combat;
class Drone;
class ShipState;

class AutoDrones {
  public:
    /// The player wants the button at all.
    static bool enabled();

    bool is_on(const ShipState& ship) const;
    void set_auto(ShipState& ship, bool on);

    // Hooks.
    /// Switched on at a ship's first fight, when the player wants that.
    void fight_starts(ShipState& ship);
    void drone_depowered(const ShipState& ship, Drone& drone, bool by_player);
    void drone_powered(Drone& drone);
    void step(const Combat& fight) const;

    /// How many drones got power.
    int deploy(ShipState& ship) const;

  private:
    struct Switch {
        Handle<ShipState> ship;
        bool on;
    };
    const Switch* find(const ShipState& ship) const;
    bool stays_off(const Drone& drone) const;

    std::vector<Switch> switches_;
    std::vector<Handle<Drone>> switched_off_; // by hand, while this was on
};
