// Marks on the maps: ships, brackets around targets, and dotted lines.
#pragma once

#include "core/color.h"
#include "core/texture.h"
#include "core/vec2.h"

class Canvas;

namespace MapMarks {
/// Draws a ship that circles the point `around`. `degrees`: its place on the circle.
void circling_ship(Canvas& canvas, const TexturePtr& ship, Vec2 around, double degrees);
/// The brackets around a target pulse once a second: the pixels by which they have moved inwards at this time.
double bracket_inset(double seconds);
/// Draws brackets at the four corners around a target. `corner`: the picture of the upper left one. `inset`: see
/// `bracket_inset`.
void brackets(Canvas& canvas, const TexturePtr& corner, Vec2 around, double inset);
/// Draws a dotted line that fades towards `to`.
void dotted_line(Canvas& canvas, Vec2 from, Vec2 to, const Color& color);
}
