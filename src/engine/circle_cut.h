// Draws only the part of a picture inside or outside of a circle, such as a wave that spreads over a shield.
#pragma once

#include "engine/canvas.h"

enum class CircleSide { INSIDE, OUTSIDE };

/// Draws the texture stretched over `to`, but only on the side `keep` of the circle.
void image_cut_by_circle(Canvas& canvas, const TexturePtr& texture, const Rect& to, Vec2 center, double radius,
                         CircleSide keep, const Color& tint = WHITE);
