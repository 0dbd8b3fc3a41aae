// Air, fire and doors of a ship. The fires and breaches themselves lie in `ShipState`.
//
// Oxygen is in percent of a full room, and rates are per second.
#pragma once

#include "core/keep.h"
#include "core/ordered_map.h"
#include "core/random.h"
#include "core/vec2.h"
#include "ship/ship_door.h"

#include <deque>
#include <string>
#include <string_view>
#include <vector>

class CrewMember;
class ShipState;

/// A whole tile of the layout, without the ship's origin.
using GridTile = Vec2i;

class ShipEnvironment {
  public:
    static constexpr double SUFFOCATE_BELOW = 5.0; // oxygen of a room, 0 to 100

    /// How many times as fast as with one bar the oxygen system refills the rooms.
    static int refill_speed(int power) { return 1 + 3 * (power - 1); }

    explicit ShipEnvironment(ShipState& ship);

    // Tiles and rooms.
    GridTile tile_global(int room, int index) const;
    int tile_index(GridTile tile) const;
    /// -1 for a tile outside all rooms.
    int room_of(GridTile tile) const;
    const ShipDoor* door_between(GridTile a, GridTile b) const;
    /// In one room, or with a door between them.
    bool are_joined(GridTile a, GridTile b) const;
    /// Rooms that air reaches through open doors, each with the number of doors on the shortest way.
    OrderedMap<int, int> room_distances(int from_room) const;
    int airlocks_open_in(int room) const;
    int fires_in(int room) const;
    double room_o2(int room) const;
    double average_oxygen() const;
    /// Rooms with crew who breathe the air away, and how many.
    OrderedMap<int, int> air_eaters() const;
    double fire_oxygen(int room) const;
    double fire_spread_rate(GridTile from, GridTile to) const;

    // Doors.
    int door_level() const;
    /// How strong the doors are: 0 to 3.
    int door_blast() const;
    int door_base_health() const;
    int hacked_door_health() const;
    /// A door forced open cannot be closed, a hacked one not opened.
    void set_door(int door, bool open);
    void set_all_doors(bool open, bool include_airlocks = false);
    /// One hit of a boarder.
    void damage_door(int door);
    void set_lockdown(int door);

    void tick(double seconds);
    void tick_air(double seconds);
    /// What still moves while the battle is paused.
    void pause_tick_airlocks(double seconds);
    void update_door_sounds(bool silent = false);
    void play_sound(std::string_view sound);

    /// From a save: rooms that this ship lacks are left out, and so are the doors of another plan.
    void restore_oxygen(const OrderedMap<int, double>& saved);
    void restore_doors(const std::vector<ShipDoor>& saved);

    OrderedMap<int, double> oxygen; // every room of the layout -> 0 to 100
    std::vector<ShipDoor> doors;    // in the layout's order
    bool leaking_o2 = false;
    std::deque<std::string> sound_log;          // the last 32
    OrderedMap<GridTile, double> spread_timers; // of the tiles beside a fire
    /// Of fires; not saved.
    Rng rng;

  private:
    void change_oxygen(double seconds);
    void spread_air(double seconds);
    void find_air_groups();
    void lose_air(double seconds);
    bool drain(int from_room, double amount);

    void tick_fire(double seconds);
    void burn_systems(double seconds);
    void spread_fire(const std::vector<GridTile>& burning, double seconds);
    void starve_fire(const std::vector<GridTile>& burning, double seconds);
    void tick_crew(double seconds);
    double harm(const CrewMember& who, double air) const;

    void tick_doors(double seconds);
    void tick_door(ShipDoor& door, double seconds, int base_health);
    void end_lockdown(ShipDoor& door);

    ShipState& ship_;
    /// Rooms joined by open doors, as places in `oxygen`, and the doors that were open then.
    std::vector<std::vector<int>> air_groups_;
    std::vector<bool> open_doors_;
};

template <class V> void fields(V& v, ShipEnvironment& e) {
    v.via(
        "oxygen", [&] { return e.oxygen; }, [&](const auto& saved) { e.restore_oxygen(saved); });
    v.via(
        "doors", [&] { return e.doors; }, [&](const auto& saved) { e.restore_doors(saved); });
    v("spread", e.spread_timers);
    v("leaking_o2", e.leaking_o2, Keep::MEMORY);
    v("rng", e.rng, Keep::MEMORY);
}
