// Where the pieces of the autobattle lie in a window of any shape. Plain sums, without a screen.
#pragma once

#include "core/rect.h"

#include <optional>
#include <string>
#include <string_view>

class ShipState;

enum class AutobattleUi { FULL, HULL, NONE };

/// Free space that the battle keeps to the window's edges, in canvas units.
struct SafeMargins {
    double left = 0;
    double top = 0;
    double right = 0;
    double bottom = 0;

    bool operator==(const SafeMargins&) const = default;
};

/// One ship on its half of the canvas.
struct ShipPlace {
    Rect view;
    Vec2 origin; // of ship space, in the view's pixels
    double rotation = 0;
};

struct AutobattleLayout {
    double hud_scale = 1; // of columns and overlay
    Vec2 left_column;
    Vec2 right_column;
    double zoom = 1; // of both ships
    ShipPlace left;
    ShipPlace right;

    /// `column_width` and `top_height` are what the status columns need, unscaled.
    static AutobattleLayout make(Vec2 canvas, const SafeMargins& margins, double column_width, double top_height,
                                 const ShipState& left_ship, const ShipState& right_ship);
    /// Where a line that leaves one ship's half comes into the other's: in the other ship's space, from a point and a
    /// heading (degrees) in the first one's. None when it leaves the canvas instead.
    std::optional<Vec2> across(bool from_left, Vec2 from, double heading) const;
    static double scale_for(Vec2 visible);
    /// All of the ship: rooms, hull and shield.
    static Rect ship_bounds(const ShipState& ship);
    /// Down to a size at which pixels stay even.
    static double even_zoom(double zoom);
};
