// How large windows are shown on touch screens: as large as the player can use them, sharp where that is possible.
//
//     void StoreView::update(double) { if (by_touch()) WindowScale::apply(*this, drawn_area()); }
//
// A window's group is the area it draws on, in its own pixels; an empty one is not placed. With an anchor the group
// stays centred about that x.
#pragma once

#include "core/rect.h"
#include "engine/canvas.h"
#include "kit/input_mode.h"

#include <optional>

class Node;
class Widget;

namespace WindowScale {
inline constexpr double AUTO_TARGET = 1.5;     // when nobody asks for a scale
inline constexpr double MARGIN = 8;            // pixels kept free on each side
inline constexpr double SNAP_TOLERANCE = 0.12; // how much smaller a window may get to be sharp
inline constexpr const char* GROUP = "windows";

/// What the player asks for; 0 for nothing.
double user_target(Vec2 view_size);
Rect centred_group(const Rect& group, std::optional<double> anchor_x);
/// The largest scale at which the group fits.
double fit(const Rect& group, Vec2 view_size, std::optional<double> anchor_x = {});
/// `screen`: pixels of the device for one of ours. `wanted`: what the window itself asks for; 0 for nothing.
double scale_for(const Rect& group, Vec2 view_size, double user, double screen = 1, std::optional<double> anchor_x = {},
                 double wanted = 0);
double screen_scale(const Node& node);
Sampling filter_for(double scale, double screen);

// Placing a window. These do nothing to one outside a tree, and answer the scale that it got.
void place(Widget& window, const Rect& group, double scale, std::optional<double> anchor_x = {}, double shift_x = 0);
double apply(Widget& window, const Rect& group, std::optional<double> anchor_x = {}, double wanted = 0);
/// Makes room for a column beside the window too.
double apply_side(Widget& window, const Rect& group, std::optional<double> anchor_x, const Rect& column);
void reset(Widget& window, Vec2 at = {});
}
