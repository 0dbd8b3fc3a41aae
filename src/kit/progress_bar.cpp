#include "kit/progress_bar.h"

#include "core/format.h"
#include "core/numbers.h"
#include "engine/canvas.h"
#include "kit/plain_style.h"
#include "kit/text_painter.h"

#include <algorithm>

void ProgressBar::draw(Canvas& canvas) {
    const Rect box({0, 0}, size());
    const double done = std::clamp(value, 0.0, 1.0);
    canvas.fill(box, PlainStyle::PLATE);
    canvas.fill({0, 0, size().x * done, size().y}, PlainStyle::ACCENT.with_alpha(0.75));
    canvas.outline(box.grown(-1), PlainStyle::ACCENT, 2);
    const double text_px = size().y * 0.6;
    const std::string percent = formatted("%d%%", truncated(done * 100));
    draw_plain_text(canvas, percent,
                    {(size().x - plain_text_width(percent, text_px)) / 2, size().y / 2 + text_px * 0.35}, text_px,
                    PlainStyle::TEXT);
}
