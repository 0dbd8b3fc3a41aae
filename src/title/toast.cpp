#include "title/toast.h"

#include "engine/canvas.h"
#include "kit/plain_label.h"
#include "kit/text_painter.h"

#include <algorithm>
#include <utility>

Toast::Toast() {
    constexpr Rect PLACE{345, 640, 590, 50}; // between the buttons of both corners
    mouse = Mouse::IGNORE;
    place(PLACE);
}

void Toast::say(std::string text, double seconds) {
    text_ = std::move(text);
    left_ = seconds;
}

void Toast::update(double seconds) {
    left_ = std::max(left_ - seconds, 0.0);
    if (left_ <= 0) text_.clear();
}

void Toast::draw(Canvas& canvas) {
    constexpr double TEXT_PX = 18, LINE_HEIGHT = 22, BOTTOM_MARGIN = 5;
    // Black copies of the text, moved by each of these, give it an outline.
    constexpr Vec2 OUTLINE[] = {{-2, -2}, {0, -3}, {2, -2}, {3, 0}, {2, 2}, {0, 3}, {-2, 2}, {-3, 0}};
    if (text_.empty()) return;
    const double alpha = std::min(left_, 1.0); // fades over its last second
    const auto lines = wrap_plain_text(text_, TEXT_PX, size().x);
    Vec2 at(0,
            size().y - BOTTOM_MARGIN - LINE_HEIGHT * double(lines.size() - 1)); // the last line is always at the bottom
    for (const std::string& line : lines) {
        at.x = (size().x - plain_text_width(line, TEXT_PX)) / 2;
        for (const Vec2 offset : OUTLINE) draw_plain_text(canvas, line, at + offset, TEXT_PX, BLACK.with_alpha(alpha));
        draw_plain_text(canvas, line, at, TEXT_PX, WHITE.with_alpha(alpha));
        at.y += LINE_HEIGHT;
    }
}
