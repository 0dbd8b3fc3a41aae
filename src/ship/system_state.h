// One installed ship system: its bars, what holds them, and how they look.
//
// The lock `ion` has three meanings: above 0 it counts units of 5 s that run out by themselves (ion damage, or the
// cooldown of a rule), -1 is held for as long as a rule uses the system (cloak on, battery on, a hacking pulse), 0 is
// free.
#pragma once

#include "core/color.h"
#include "core/texture.h"
#include "ship/system_name.h"

#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <string_view>

class SystemState : public std::enable_shared_from_this<SystemState> {
  public:
    static constexpr double ION_SECONDS = 5.0;
    static constexpr int ION_MAX = 5; // units that adding can reach
    static constexpr std::array<SystemName, 4> SUBSYSTEMS{"pilot", "sensors", "doors", "battery"};
    static constexpr double SYMBOL_FLASH_PERIOD = 0.75; // seconds
    static constexpr double SYMBOL_FLASH_THRESHOLD = 0.5;

    SystemState() = default;
    SystemState(SystemName system_id, int room_id, int installed_level);

    // Levels and power. "Level" is always what `get_level()` says.
    static bool is_subsystem(SystemName id) {
        return std::find(SUBSYSTEMS.begin(), SUBSYSTEMS.end(), id) != SUBSYSTEMS.end();
    }
    bool is_subsystem() const { return is_subsystem(id); }
    bool uses_reactor() const { return !is_subsystem(); }
    int get_level() const { return override_level >= 0 ? override_level : level; }
    /// The bars that damage and losses leave.
    int max_power() const;
    /// The power that counts for every rule and display.
    int effective_power() const;
    int sub_power() const;
    void check_max_power_sub();

    // Damage and repair over time: true when a whole bar is lost, or repaired.
    bool damage_over_time(double amount);
    bool partial_repair(double amount);
    /// Once a tick, after the crew have acted.
    void loop_progress();
    bool sabotaged() const;
    /// No bar is whole.
    bool is_broken() const { return damage >= get_level(); }

    // Locks.
    bool is_power_locked() const { return ion != 0 || hacked(); }
    bool is_locked() const { return ion != 0; }
    bool is_ionized() const { return ion > 0; }
    void lock_system(int units);
    void add_lock(int units);
    void add_ion(int amount);
    /// Seconds until the lock ends.
    double lock_remaining() const;
    /// True on the step that ends the lock.
    bool tick_ion(double seconds);

    // Hacking.
    bool hacked() const { return under_attack && hack_level >= 2; }
    void set_hacked(bool on);
    /// 0 not hacked, 1 a drone sits on the system, 2 its pulse is on.
    int hack_effect() const { return under_attack && hack_level > 0 ? hack_level : 0; }
    void clear_hack();

    // How it looks. `time` is the caller's running clock in seconds.
    /// "on", "bonus", "hack", "ion", "battery", "broken", "lost" or "free", from bar 0 at the bottom.
    std::string_view bar_state(int bar) const;
    /// "blue", "red", "orange", "grey" or "green".
    std::string_view symbol_color(double time) const;
    Color room_symbol_tint(double time) const;
    /// `n` 2 is the picture for a pointer above it.
    TexturePtr symbol_texture(double time, int n = 1) const;

    SystemName id;
    SystemName key; // in the ship's `systems`
    int room = -1;  // -1: has none (hacking on a ship without that system)
    int level = 0;
    int damage = 0;     // bars
    int power = 0;      // bars given to it
    int battery = 0;    // how many of them, from the top, the battery gives
    int user_power = 0; // what the player last asked for; lost power climbs back to it
    int power_loss = 0; // bars lost to an event or hazard
    int hack_level = 0;
    bool under_attack = false; // a hacking drone sits on it
    bool hack_prev = false;    // hacked at the last update of the hacking rule
    int ion = 0;
    double ion_timer = 0;   // seconds into the current unit
    bool turned_on = false; // cloak or battery run
    double timer = 0;       // seconds of the rule that uses the system
    double timer_goal = 0;
    std::string sound_effect;   // waits for the cloaking rule's next update
    double lock_total = 0;      // seconds of the lock when it began
    double repair_progress = 0; // 0 to 100
    double damage_progress = 0; // 0 to 100
    bool damaged_last_frame = false;
    bool repaired_last_frame = false;
    bool exploded = false;    // damage over time has just destroyed it
    bool occupied = false;    // intruders are in the room
    bool friendlies = false;  // own crew are in the room
    int override_level = -1;  // 0 or more: counts instead of `level`
    int manning_boost = 0;    // 1 while sensors or doors are manned
    bool ion_stunned = false; // the lock came from ion damage
    int bonus_power = 0;      // bars given by energy crew in the room
    int last_bonus_power = 0;

  private:
    void sub_lock_start();
    bool flashes(double time) const;
};

template <class V> void fields(V& v, SystemState& s) {
    v("id", s.id);
    v("key", s.key);
    v("room", s.room);
    v("level", s.level);
    v("damage", s.damage);
    v("power", s.power);
    v("battery", s.battery);
    v("user_power", s.user_power);
    v("power_loss", s.power_loss);
    v("hack_level", s.hack_level);
    v("under_attack", s.under_attack);
    v("hack_prev", s.hack_prev);
    v("ion", s.ion);
    v("ion_timer", s.ion_timer);
    v("turned_on", s.turned_on);
    v("timer", s.timer);
    v("timer_goal", s.timer_goal);
    v("lock_total", s.lock_total);
    v("repair_progress", s.repair_progress);
    v("damage_progress", s.damage_progress);
    v("damaged_last_frame", s.damaged_last_frame);
    v("repaired_last_frame", s.repaired_last_frame);
    v("exploded", s.exploded);
    v("occupied", s.occupied);
    v("friendlies", s.friendlies);
    v("override_level", s.override_level);
    v("manning_boost", s.manning_boost);
    v("ion_stunned", s.ion_stunned);
    v("bonus_power", s.bonus_power);
    v("last_bonus_power", s.last_bonus_power);
}
