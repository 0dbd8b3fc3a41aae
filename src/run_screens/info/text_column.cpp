#include "run_screens/info/text_column.h"

#include "gamedata/varn_data.h"
#include "kit/text_painter.h"

double TextColumn::height(int font, std::string_view text, double width) {
    if (text.empty()) return 0;
    return double(varn_data().wrap(font, text, width).size()) * varn_data().line_height(font);
}

void TextColumn::add(Canvas& canvas, int font, std::string_view text, const Color& color) {
    if (text.empty()) return;
    draw_text(canvas, font, text, at, color, Align::LEFT, width);
    at.y += height(font, text, width);
}
