// What a ship covers: the outline of its hull, and its rooms.
#pragma once

#include "core/rect.h"

#include <memory>
#include <string_view>
#include <vector>

class ShipState;

struct ShipShape {
    /// The first and the last opaque pixel of a row; -1 where all is clear.
    struct Row {
        int first = -1;
        int last = -1;
        bool clear() const { return first < 0; }
    };

    std::vector<Row> rows; // of the hull's picture, from its top
    Vec2 hull;             // top left of that picture, in ship space
    std::vector<Rect> rooms;

    /// Around all opaque pixels of the picture; of size 0 where there are none.
    Recti outline() const;
    /// In pixels of the picture, with the walls that belong to them.
    std::vector<Rect> walled_rooms() const;
};

inline constexpr double ROOM_WALL = 3; // px around a room that belong to it, in ship space

/// Reads the picture once, and keeps its outline. Without a picture the rooms' bounds stand in for it.
ShipShape shape_of(const ShipState& ship);
/// Some ships are drawn turned no larger than their sister; none for all others.
std::shared_ptr<const ShipShape> sister_of(const ShipState& ship);
