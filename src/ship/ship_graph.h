// The inside of a ship as its crew see it: slots to stand on, consoles, and the way from room to room.
//
// A room's slots are its tiles, numbered row by row from its top left. Positions are ship space, in pixels. "Grid"
// tiles are whole tiles of the layout, without the ship's origin.
#pragma once

#include "core/rect.h"
#include "ship/ship_door.h"
#include "ship/system_name.h"

#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

class CrewMember;
class ShipState;
class SystemState;

class ShipGraph {
  public:
    static constexpr double SEALED_COST = 1000.0; // extra pixels of a way through a sealed door

    explicit ShipGraph(ShipState& ship)
        : ship_(ship) {}

    // Rooms and slots.
    Vec2i room_size(int room) const;
    int slot_count(int room) const;
    Vec2 slot_position(int room, int slot) const;
    std::vector<int> room_neighbors(int room) const;

    // Consoles, and the equipment that takes a slot away.
    /// Where the room's system is manned; -1 without a console.
    int console_slot(int room);
    /// Where somebody at the console looks: "up", "down", "left", "right" or empty.
    const std::string& console_dir(int room);
    int blocked_slot(int room) const;

    // Who stands where. Each side has its own slots in the same room.
    std::set<int> taken_slots(int room, const CrewMember* except = nullptr, bool intruders = false) const;
    bool is_taken(int room, int slot, const CrewMember* except = nullptr, bool intruders = false) const;
    /// A free slot for `who`, -1 when there is none.
    int find_slot(int room, const CrewMember* who = nullptr);
    int free_slots(int room, const CrewMember& who) const;
    bool room_full(int room, bool intruders) const;

    // Doors.
    /// What the pointer meets.
    Rect door_rect(const ShipDoor& door) const;
    /// The first door within a few pixels of the point, -1 when there is none.
    int door_index_at(Vec2 point) const;
    Vec2 door_center(const ShipDoor& door) const;
    /// The two tile centres that a walker from `from_room` passes.
    std::pair<Vec2, Vec2> crossing(const ShipDoor& door, int from_room) const;
    static int other_room(const ShipDoor& door, int room);
    /// Whether the door stops this walker; without one, whether it stops everybody.
    bool is_sealed(const ShipDoor& door, const CrewMember* who) const;
    /// The doors to pass, in walking order; empty within one room, none when there is no way.
    std::optional<std::vector<int>> find_path(Vec2 from, int from_room, int to_room,
                                              const CrewMember* who = nullptr) const;

  private:
    struct Console {
        int slot = -1;
        std::string dir;
        SystemName system_key;
    };

    const Console& console(int room);
    Console choose_console(const SystemState& system) const;
    Console wall_console(int room) const;
    bool is_passable(Vec2i from, Vec2i to) const;

    ShipState& ship_;
    std::vector<Console> consoles_; // by the room's place in the layout
};
