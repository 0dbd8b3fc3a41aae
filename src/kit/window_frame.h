// The game's window: a plate with cut corners, tiled, in its frame. It reaches a little beyond the rectangle it frames.
#pragma once

#include "core/rect.h"

class Canvas;

namespace WindowFrame {
inline constexpr double PAD = 7; // pixels beyond the rectangle

void draw(Canvas& canvas, const Rect& rect);
void draw_outline(Canvas& canvas, const Rect& rect);
}
