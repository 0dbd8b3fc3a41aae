// Air, fire and doors of a ship. The fires and breaches themselves lie in `ShipState`.
#pragma once

#include "core/ordered_map.h"
#include "core/random.h"
#include "core/vec2.h"
#include "ship/ship_door.h"

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class ShipState;

/// A grid tile as a key, in text order of its row and column.
using GridTile = std::pair<int, int>; // x, y

class ShipEnvironment {
  public:
    static constexpr double SUFFOCATE_BELOW = 5.0; // oxygen of a room, 0 to 100

    explicit ShipEnvironment(ShipState& ship);

    // Tiles and rooms.
    GridTile tile_global(int room, int index) const;
    int tile_index(GridTile tile) const;
    /// -1 for a tile outside all rooms.
    int room_of(GridTile tile) const;
    ShipDoor* door_between(GridTile a, GridTile b);
    /// "room", "open", "closed", or empty for a wall.
    std::string_view connection(GridTile a, GridTile b);
    /// Rooms that air reaches through open doors, each with the number of doors on the shortest way.
    OrderedMap<int, int> room_distances(int from_room) const;
    int airlocks_open_in(int room) const;
    int fires_in(int room) const;
    double room_o2(int room) const;
    double average_oxygen() const;
    OrderedMap<int, int> lanius_per_room() const;
    double fire_oxygen(int room) const;
    double fire_spread_rate(GridTile from, GridTile to);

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

    OrderedMap<int, double> oxygen; // room -> 0 to 100
    std::vector<ShipDoor> doors;    // in the layout's order
    bool leaking_o2 = false;
    std::deque<std::string> sound_log; // the last 32
    std::map<GridTile, int> tile_room;
    OrderedMap<GridTile, double> spread_timers;
    /// Of fires; not saved.
    Rng rng;

  private:
    void tick_fire(double seconds);
    void tick_doors(double seconds);
    void tick_door(ShipDoor& door, double seconds, int base_health);
    void tick_crew(double seconds);
    void end_lockdown(ShipDoor& door);

    ShipState& ship_;
};
