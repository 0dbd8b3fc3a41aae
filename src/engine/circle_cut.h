// Pictures of which only the part inside or outside a circle shows: a wave that spreads over a shield, or the hole that
// eats it.
#pragma once

#include "engine/canvas.h"

enum class CircleSide { INSIDE, OUTSIDE };

void image_cut_by_circle(Canvas& canvas, const TexturePtr& texture, const Rect& to, Vec2 center, double radius,
                         CircleSide keep, const Color& tint = WHITE);
