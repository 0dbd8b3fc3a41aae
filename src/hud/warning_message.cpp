#include "hud/warning_message.h"

#include "core/numbers.h"
#include "kit/hud_draw.h"

void WarningMessage::start() {
    if (!running()) t = 0;
}

void WarningMessage::update(double seconds) {
    if (!running()) return;
    t += seconds;
    if (t >= length) stop();
}

bool WarningMessage::keep_showing(double seconds) {
    const bool is_first_frame = !running();
    start();
    t = wrapped(t + seconds, length); // never reaches `length`, at which the warning would end
    return is_first_frame;
}

bool WarningMessage::flash_on() const { return running() && HudDraw::flash_on(t); }

double WarningMessage::alpha() const { return flash ? HudDraw::flash_alpha(t) : 1; }

void WarningMessage::draw(Canvas& canvas, std::optional<Vec2> at) const {
    if (!running()) return;
    HudDraw::text_with_glow(canvas, HudDraw::txt(text_id), at.value_or(position), color.with_alpha(alpha()),
                            {.align = center ? Align::CENTER : Align::LEFT,
                             .glow = color == HudLayout::RED_WARNING ? "red" : "white",
                             .room = room});
}
