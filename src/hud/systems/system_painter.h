// One system as every part of the HUD shows it: its symbol in a box and above it, from bottom to top, its power bars,
// who mans it, and what is wrong with it. The box is 64 pixels wide and high; its anchor is the top left.
//
//     SystemPainter::draw_box(canvas, ship, *ship.sys("shields"), {58, 651}, seconds);
#pragma once

#include "core/vec2.h"

#include <array>
#include <string_view>

class Canvas;
class ShipState;
class SystemState;

/// A picture below "systemUI/", from the anchor's x and the y of the top bar.
struct ManningIcon {
    std::string_view name; // empty: nobody could man the system now
    Vec2 offset;
    double height = 0; // px that it takes above the bars

    explicit operator bool() const { return !name.empty(); }
};

/// Something that may be wrong with a system, as a picture above its bars.
struct SystemSign {
    bool shown;
    const char* picture; // below "img/"
    double height;       // px that it takes
    double x;            // from the anchor
};

struct SystemBoxLook {
    double seconds = 0;      // of the caller's running clock: symbols flash
    bool show_power = true;  // false: only the symbol, without what our sensors can't see
    bool hovered = false;    // the pointer is on the symbol
    double height_above = 0; // px to leave free between the bars and the signs above them
};

namespace SystemPainter {
/// Answers the y at which the stack ends, for whoever draws above it.
double draw_box(Canvas& canvas, const ShipState& ship, const SystemState& system, Vec2 anchor,
                const SystemBoxLook& look);

// Its pieces, for panels that lay them out differently.
/// Where bar `i` begins, from the anchor's y. Bar 0 is the lowest; those of shields stand in pairs.
double bar_y(const SystemState& system, int i);
/// What to paint bar `i` as, for `VarnColors::draw_power_bar`: a lock colours all powered bars.
std::string_view bar_draw_state(const SystemState& system, int i);
/// How much of the highest whole bar is damaged, 0 to 1.
double partial_damage(const SystemState& system);
ManningIcon manning_icon(const ShipState& ship, const SystemState& system);
/// From the lowest up.
std::array<SystemSign, 5> signs_of(const ShipState& ship, const SystemState& system);
/// In place of the symbol: the units of an ion lock and a ring that empties with each.
void draw_lock_timer(Canvas& canvas, const SystemState& system, Vec2 anchor);
/// Twelfths of the ring, after so many seconds of a unit.
int lock_timer_steps(double seconds);
}
