#include "hud/tooltips/varn_tooltip.h"

#include "engine/canvas.h"
#include "kit/chamfer.h"
#include "kit/text_painter.h"
#include "kit/window_frame.h"

#include <algorithm>

namespace {
constexpr int FONT = 12, TITLE_FONT = 13;
constexpr Vec2 TITLE_AT{15, 12}, TEXT_AT{15, 10};
constexpr double TITLE_GAP = 5; // px below the title
constexpr double OPACITY = 0.95;
constexpr double CUT = 11;  // px cut off the corners
constexpr double FRAME = 4; // px from the box to the frame around it

/// The height in px that the title takes, with the gap below it; 0 without a title.
double title_height(std::string_view title) {
    return title.empty() ? 0 : varn_data().line_height(TITLE_FONT) + TITLE_GAP;
}
}

Vec2 VarnTooltip::box_size(std::string_view title, std::string_view text, int wrap) {
    const std::vector<std::string> lines = varn_data().wrap(FONT, text, wrap);
    int width = varn_data().text_width(TITLE_FONT, title);
    for (const std::string& line : lines) width = std::max(width, varn_data().text_width(FONT, line));
    return PAD + Vec2(width, double(lines.size()) * varn_data().line_height(FONT) + title_height(title));
}

void VarnTooltip::draw_box(Canvas& canvas, Vec2 at, std::string_view title, std::string_view text, int wrap) {
    const Rect box(at, box_size(title, text, wrap));
    canvas.polygon(chamfered(box, CUT), BLACK.with_alpha(OPACITY));
    WindowFrame::draw_outline(canvas, box.grown(FRAME));
    if (!title.empty()) draw_text(canvas, TITLE_FONT, title, at + TITLE_AT);
    draw_text(canvas, FONT, text, at + TEXT_AT + Vec2(0, title_height(title)), WHITE, Align::LEFT, wrap);
}
