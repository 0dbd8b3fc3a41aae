// A beam as the target's side sees it, and as the firing ship's side does.
#pragma once

#include "core/color.h"
#include "core/vec2.h"

class Beam;
class Canvas;

namespace BeamArt {
/// The line that sweeps over the target, with what it leaves on the hull. A shield narrows or ends it.
void draw(Canvas& canvas, const Beam& beam);
/// The line that leaves the weapon, in the space of the firing ship.
void draw_source(Canvas& canvas, const Beam& beam);
/// Bright along its middle, nothing at its edges.
void draw_laser(Canvas& canvas, Vec2 from, Vec2 to, double width, const Color& color);
}
