// Texts on a canvas, in the bitmap fonts of the game data. Measuring and wrapping them is `VarnData`'s.
#pragma once

#include "core/color.h"
#include "core/vec2.h"
#include "gamedata/varn_data.h"

#include <string_view>

class Canvas;

/// `at`: the top of the first line, at its left end, middle or right end. With a `width` longer lines are wrapped.
/// Answers how wide the widest line is.
int draw_text(Canvas& canvas, int font_id, std::string_view text, Vec2 at, const Color& color = WHITE,
              Align align = Align::LEFT, double width = 0);

/// One line in the program's own plain font, for notes, debug texts and missing fonts. `at`: the left end of its
/// baseline.
void draw_plain_text(Canvas& canvas, std::string_view text, Vec2 at, double size_px, const Color& color = WHITE);
int plain_text_width(std::string_view text, double size_px);
