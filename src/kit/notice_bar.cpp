#include "kit/notice_bar.h"

#include "core/notices.h"
#include "engine/canvas.h"
#include "kit/hud_layout.h"
#include "kit/menu_draw.h"
#include "kit/plain_label.h"
#include "kit/text_painter.h"
#include "ship/game_clock.h"

#include <algorithm>

void NoticeBar::update(double seconds) {
    position = HudLayout::frame_offset(view_size());
    if (notices().waiting.empty()) return;
    notices().shown_for += GameClock::real_delta(seconds);
    if (notices().shown_for >= TIME) notices().remove_first();
}

void NoticeBar::draw(Canvas& canvas) {
    constexpr double TOP = 92, WIDEST = 350, TEXT = 18, LINE = 24, BASELINE = 18; // pixels
    constexpr Vec2 EDGE{24, 14};                                                  // pixels around the text
    constexpr double FADE_IN = 0.2, FADE_OUT = 0.6;                               // seconds
    if (notices().waiting.empty()) return;
    const auto lines = wrap_plain_text(notices().waiting.front(), TEXT, WIDEST);
    int width = 0;
    for (const std::string& line : lines) width = std::max(width, plain_text_width(line, TEXT));
    const Vec2 size = Vec2(width, LINE * double(lines.size())) + EDGE * 2;
    const double seconds = notices().shown_for;
    const double alpha = std::clamp(std::min(seconds / FADE_IN, (TIME - seconds) / FADE_OUT), 0.0, 1.0);
    const Rect plate(floored(Vec2((HudLayout::FRAME.x - size.x) / 2, TOP)), size);
    MenuDraw::stepped_plate(canvas, plate, 5, PlainStyle::PROBLEM.with_alpha(alpha));
    MenuDraw::stepped_plate(canvas, plate.grown(-2), 4, PlainStyle::PLATE.with_alpha(alpha));
    Vec2 at = plate.pos + EDGE + Vec2(0, BASELINE);
    for (const std::string& line : lines) {
        draw_plain_text(canvas, line, at, TEXT, PlainStyle::TEXT.with_alpha(alpha));
        at.y += LINE;
    }
}
