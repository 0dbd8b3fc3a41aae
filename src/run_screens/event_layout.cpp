#include "run_screens/event_layout.h"

#include "core/format.h"
#include "core/numbers.h"
#include "gamedata/varn_data.h"
#include "kit/hud_layout.h"
#include "kit/input_mode.h"
#include "kit/varn_colors.h"
#include "kit/window_frame.h"
#include "run/run_state.h"
#include "run_screens/event_outcome.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double WRAP = 565; // width of the text
constexpr double BELOW_TEXT = 30;
constexpr double CHOICE_TOP = 10;  // above the first line of a choice
constexpr double CHOICE_PAD = 12;  // what a choice is higher than its lines
constexpr double PREVIEW_GAP = 10; // between a choice and its preview, also above and below that
constexpr double FINGER = 44;      // least height of a choice for fingers
constexpr double FINGER_MARGIN = 4;
constexpr double OUTCOME_H = 50;
constexpr Color BLUE = Color::bytes(0, 195, 255);
constexpr Color GREY = Color::bytes(150, 150, 150);
constexpr Color DARK_GREY = Color::bytes(95, 95, 95); // for the colour-blind: the blue is as bright as grey

std::vector<std::string> wrapped(const std::string& text, double width = WRAP) {
    return varn_data().wrap(EventLayout::FONT, text, width);
}

double widest(const std::vector<std::string>& lines) {
    int width = 0;
    for (const std::string& line : lines) width = std::max(width, varn_data().text_width(EventLayout::FONT, line));
    return width;
}

double height(const std::vector<std::string>& lines) { return EventLayout::LINE * double(lines.size()); }

/// Puts a choice at `y`.
EventLayout::Choice lay_out(const ChoiceView& view, int number, double y) {
    const std::string label = formatted("%d. %s", number, view.text);
    EventLayout::Choice choice{.lines = wrapped(label),
                               .enabled = view.enabled,
                               .color = !view.enabled ? (VarnColors::colorblind() ? DARK_GREY : GREY)
                                        : view.blue   ? BLUE
                                                      : WHITE,
                               .preview = ResourceBox(view.preview_res)};
    const Vec2 box = choice.preview.size();
    const bool has_preview = !choice.preview.empty();
    if (has_preview && widest(choice.lines) + box.x > WRAP)
        choice.lines = wrapped(label, WRAP - 2 * PREVIEW_GAP - box.x);
    const double text_h = height(choice.lines), text_w = widest(choice.lines);
    double top = CHOICE_TOP, row_h = text_h + CHOICE_PAD;
    if (has_preview) {
        top = PREVIEW_GAP + (text_h < box.y ? (box.y - text_h) / 2 : CHOICE_TOP);
        row_h = std::max(box.y, row_h) + PREVIEW_GAP;
    }
    if (by_touch()) row_h = std::max(row_h, FINGER);
    constexpr double MIDDLE_OF_LETTERS = -3; // from the middle of their line
    choice.text_y = y + top;
    choice.preview_at = {EventLayout::TEXT.x + text_w + PREVIEW_GAP,
                         std::floor(choice.text_y + (text_h - box.y) / 2 + MIDDLE_OF_LETTERS)};
    choice.hit = by_touch() ? Rect(EventLayout::TEXT.x - FINGER_MARGIN, y, WRAP + 2 * FINGER_MARGIN, row_h)
                            : Rect(EventLayout::TEXT.x, y, text_w, row_h);
    return choice;
}

/// Wide enough for what the event has brought, which stays in the middle.
void fit_width(Rect& frame, double content) {
    constexpr double MARGINS = 25;
    if (content + MARGINS <= frame.size.x) return;
    frame.pos.x -= 3 + std::floor((content - (frame.size.x - MARGINS)) / 2);
    frame.size.x = content + MARGINS;
}

/// `bottom`: of the last choice.
double frame_height(const EventLayout& layout, double bottom) {
    constexpr double EACH_CHOICE = 32, AROUND_CHOICES = 88, MARGIN = 16, SMALL_OUTCOME = 45;
    double content = bottom - layout.frame.pos.y + MARGIN;
    if (!layout.outcome.empty()) content += std::max(layout.outcome.size().y / 2 - SMALL_OUTCOME, 0.0);
    return std::max(
        {EventLayout::LEAST.size.y, EACH_CHOICE * double(layout.choices.size()) + AROUND_CHOICES, std::floor(content)});
}

constexpr double SCREEN_MARGIN = 2 * WindowFrame::PAD;

/// What does not fit on the screen. Below 0 there is room.
double too_high(const EventLayout& layout) { return layout.frame.end().y + SCREEN_MARGIN - HudLayout::FRAME.y; }

void move_up(EventLayout& layout) {
    const double up = std::clamp(too_high(layout), 0.0, std::max(layout.frame.pos.y - SCREEN_MARGIN, 0.0));
    for (double* y : {&layout.frame.pos.y, &layout.text_at.y, &layout.outcome_at.y}) *y -= up;
    for (EventLayout::Choice& choice : layout.choices)
        for (double* y : {&choice.text_y, &choice.hit.pos.y, &choice.preview_at.y}) *y -= up;
}

EventLayout lay_out(const RunState& run, std::vector<std::string> text) {
    constexpr Vec2 TEXT = EventLayout::TEXT;
    EventLayout layout{.text = std::move(text), .outcome = event_outcome(*run.dialog, run.dialog_rewards)};
    fit_width(layout.frame, layout.outcome.content_width());
    double y = TEXT.y + height(layout.text) + BELOW_TEXT;
    if (!layout.outcome.empty()) {
        constexpr double MIDDLE = 277;
        layout.outcome_at = {TEXT.x + MIDDLE - std::floor(layout.outcome.content_width() / 2.0),
                             y + 5 - std::floor(layout.outcome.size().y / 2)};
        y += OUTCOME_H;
    }
    for (const ChoiceView& view : run.dialog_choices) {
        layout.choices.push_back(lay_out(view, int(layout.choices.size()) + 1, y));
        y = layout.choices.back().hit.end().y;
    }
    layout.frame.size.y = frame_height(layout, y);
    move_up(layout);
    return layout;
}
}

EventLayout EventLayout::of(const RunState& run) {
    std::vector<std::string> text = wrapped(run.dialog->text + run.dialog->system_note);
    EventLayout layout = lay_out(run, text);
    // The choices must be seen, however much there is to read.
    const size_t hidden = size_t(std::ceil(std::max(too_high(layout), 0.0) / LINE));
    if (hidden == 0 || hidden >= text.size()) return layout;
    text.resize(text.size() - hidden);
    text.back() += " ...";
    return lay_out(run, std::move(text));
}
