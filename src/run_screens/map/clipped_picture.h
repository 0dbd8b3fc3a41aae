// Draws pictures only inside a rectangle.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "core/texture.h"

class Canvas;

/// Draws the picture stretched over `to`, without the parts of it that lie outside of `clip`.
void draw_clipped(Canvas& canvas, const TexturePtr& picture, const Rect& to, const Rect& clip,
                  const Color& tint = WHITE);
/// Fills `area` with copies of the picture, one of which has its top left at `corner`.
void draw_tiled(Canvas& canvas, const TexturePtr& picture, Vec2 corner, const Rect& area);
