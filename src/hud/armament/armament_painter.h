// What the panels of weapons and drones are made of, in the pixels of the panel. They lie in the bottom bar, or stand
// upright in touch layouts, with the power of their system in a row above them.
#pragma once

#include "core/rect.h"

#include <string_view>

class Canvas;
class ShipState;
class SystemState;

namespace ArmamentPainter {
// In the bottom bar.
/// The frame around 2 to 4 boxes, with the label on a tab below them. The last `taken` px of its width are for a button.
void draw_holder(Canvas& canvas, int slots, std::string_view label, double taken);

// Upright.
inline constexpr double ROW_HEIGHT = 26;
/// For a system of at most so many levels.
double row_width(int levels);
/// `seconds`: of a running clock, for symbols that flash.
void draw_power_row(Canvas& canvas, const ShipState& ship, const SystemState& system, double seconds);
/// Its edge reaches out of the frame.
void draw_upright_holder(Canvas& canvas, const Rect& frame);
}
