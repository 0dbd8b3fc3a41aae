// Draws the background and frame of the game's windows.
#pragma once

#include "core/rect.h"

class Canvas;

namespace WindowFrame {
inline constexpr double PAD = 7; // pixels by which the frame is larger than `rect` on each side

void draw(Canvas& canvas, const Rect& rect);
/// Draws only the frame, without the background.
void draw_outline(Canvas& canvas, const Rect& rect);
}
