#include "title/title_question.h"

#include "engine/canvas.h"
#include "kit/hud_layout.h"
#include "run_screens/confirm_window.h"

#include <utility>

TitleQuestion::TitleQuestion(std::string text_id, std::string no_id)
    : window_(add<ConfirmWindow>(std::move(text_id))) {
    visible = false;
    set_size(HudLayout::FRAME);
    window_.yes_id = "button_confirm";
    window_.no_id = std::move(no_id);
    window_.scales_itself = true; // on touch screens
}

void TitleQuestion::answer(bool yes) {
    visible = false;
    answered.emit(yes);
}

void TitleQuestion::pointer(InputEvent& event) {
    event.handled = true;
    if (!event.is_press(MouseButton::LEFT)) return;
    const Vec2 at_window = window_.transform().inverse() * event.at; // in the window's own pixels
    if (const std::optional<bool> yes = window_.click(at_window)) answer(*yes);
}

void TitleQuestion::unhandled_key(InputEvent& event) {
    if (!shown()) return;
    event.handled = true;
    if (event.is_press(Key::ESCAPE)) answer(false);
}

void TitleQuestion::draw(Canvas& canvas) {
    constexpr double DIMMED = 0.6;
    canvas.fill(HudLayout::cover_rect(*this), BLACK.with_alpha(DIMMED));
}
