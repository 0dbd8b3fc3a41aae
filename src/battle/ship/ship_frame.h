// What all painters of a ship share while one frame is drawn.
#pragma once

#include "core/ordered_map.h"
#include "engine/canvas.h"
#include "ship/ship_state.h"

struct ShipFrame {
    Canvas& canvas;
    const ShipState& ship;
    double time = 0;    // seconds on the view's clock, which stands still with the battle
    double signs = 0;   // the same for signs that blink: they do so at one speed, however fast the game runs
    double alpha = 1;   // of all that is inside the hull; a cloak lowers it
    double upright = 0; // radians by which pictures are turned back, in a view that shows the ship turned

    bool full_air = false; // in the hangar no room shows a lack of it

    /// Rooms that the player cannot look into.
    OrderedMap<int, bool> dark_rooms;
    bool senses_life = false; // but knows who is there

    Color inside() const { return WHITE.with_alpha(alpha); }
    bool is_dark(int room) const { return dark_rooms.contains(room); }

    /// What is drawn next stands upright on the screen around this point, until `canvas.reset_transform()`.
    void stand_upright(Vec2 center) const {
        if (upright != 0) canvas.set_transform(turned_about(center, upright));
    }
    static Transform turned_about(Vec2 center, double radians) {
        return Transform::make(center, radians) * Transform::move(-center);
    }
};
