// Keeps the player's drones out and powered while an enemy is there, like autofire does with weapons. What he switches
// off by hand stays off. Both are kept with the ship.
//
// It lives on what nobody else wants: the reactor's free bars, not the battery's, and only once they have been free for
// a while. Whoever moves power from one system to another needs no pause for it.
#pragma once

#include "core/handle.h"

class Combat;
class Drone;
class ShipState;

class AutoDrones {
  public:
    static constexpr double HANDS_OFF = 5; // seconds that new free bars are the player's

    /// The player wants the button at all.
    static bool enabled();
    static bool is_on(const ShipState& ship);
    void set_auto(ShipState& ship, bool on);

    // Hooks.
    /// Switched on at a ship's first fight, when the player wants that.
    void fight_starts(ShipState& ship);
    static void drone_depowered(const ShipState& ship, Drone& drone, bool by_player);
    static void drone_powered(Drone& drone);
    void step(const Combat& fight, double seconds);

  private:
    /// The free bars of a ship.
    struct Watch {
        Handle<ShipState> ship;
        int ours = 0;      // to take
        int seen = 0;      // in the last step
        double steady = 0; // seconds since there were more of them
    };
    void step(ShipState& ship, double seconds);

    Watch watch_;
};
