// Pictures of which only what lies inside a rectangle is seen.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "core/texture.h"

class Canvas;

/// The picture stretched over `to`, cut off at the edges of `inside`.
void draw_clipped(Canvas& canvas, const TexturePtr& picture, const Rect& to, const Rect& inside,
                  const Color& tint = WHITE);
/// The picture side by side and row below row, so that one of them has its corner at `corner`, until `inside` is covered.
void draw_tiled(Canvas& canvas, const TexturePtr& picture, Vec2 corner, const Rect& inside);
