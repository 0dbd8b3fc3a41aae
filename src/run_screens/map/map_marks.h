// What the map of a sector and that of all sectors mark alike.
#pragma once

#include "core/color.h"
#include "core/texture.h"
#include "core/vec2.h"

class Canvas;

namespace MapMarks {
/// A ship that circles a place.
void circling_ship(Canvas& canvas, const TexturePtr& ship, Vec2 around, double degrees);
/// How far the brackets around a target have closed in, in pixels: out and in again once a second.
double bracket_inset(double seconds);
/// The picture of one corner, mirrored to all four.
void brackets(Canvas& canvas, const TexturePtr& corner, Vec2 around, double inset);
/// A way between beacons. It fades towards its end.
void dotted_line(Canvas& canvas, Vec2 from, Vec2 to, const Color& color);
}
