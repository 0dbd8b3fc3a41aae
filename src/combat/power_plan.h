// How a ship that no player commands shares out its power.
//
// The plan is made anew every tick, from nothing, and then applied: so it follows damage, locks, hacking and losses of
// the reactor at once. A system that is locked or hacked keeps what it has. Air and the machines that carry crew come
// first; then weapons, drones, shields, cloak and engines take turns; at last every system gets what is left.
#pragma once

#include "ship/system_name.h"

#include <cstddef>
#include <vector>

class ShipState;
class SystemState;

class PowerPlan {
  public:
    explicit PowerPlan(ShipState& ship)
        : ship_(ship) {}

    /// Plans and applies. Weapons and drones take turns only with `fighting`; else they get what is left.
    void run(bool fighting);

    /// Hurt enough for the medbay: a scratch counts on a ship that is calm.
    bool crew_hurt() const;
    /// No fire, breach, intruder or damage.
    bool is_calm() const;
    /// Systems that lost all their bars, at the last plan.
    int broken_systems() const { return broken_systems_; }

  private:
    struct Share {
        SystemState* system;
        int power;
        int battery; // how many of `power` the battery gives
        bool frozen;
    };
    /// Weapons or drones: a system whose power is that of what it carries.
    struct Carrier {
        SystemState* system = nullptr; // none when the ship lacks it, or it is frozen
        int power = 0;                 // of the reactor and the battery
        int battery = 0;
        int free = 0;         // bars of energy crew that nothing uses yet
        std::vector<char> on; // by slot

        void begin(size_t slots);
        template <class Items> void take_over(SystemState& carrier, const Items& items);
    };

    void start();
    void take_turns(bool fighting);
    void fill();
    void apply();
    void apply_drones();

    bool add(SystemName key);
    bool add(Share& share);
    bool add_weapon(int slot);
    bool add_drone();
    /// Free bars go first; false when power or room for it is lacking.
    bool switch_on(Carrier& carrier, int slot, int bars);
    int pick_weapon() const;
    /// Takes bars from the reactor, then from the battery; how many the battery gave, -1 when there are too few.
    int take(int bars);

    ShipState& ship_;
    std::vector<Share> shares_; // all systems on the reactor but weapons and drones
    Carrier weapons_;
    Carrier drones_;
    int reactor_left_ = 0;
    int battery_left_ = 0;
    int parts_left_ = 0; // of drones
    int broken_systems_ = 0;
};
