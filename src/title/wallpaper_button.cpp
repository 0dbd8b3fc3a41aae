#include "title/wallpaper_button.h"

#include "core/numbers.h"
#include "engine/input_event.h"
#include "engine/tree.h"
#include "engine/window.h"
#include "gamedata/varn_data.h"
#include "kit/item_text.h"

#include <utility>

WallpaperButton::WallpaperButton(const WallpaperFolders& folders, std::function<void(std::string)> say)
    : maker_(folders)
    , say_(std::move(say)) {
    maker_.opener = [this](const std::string& folder) { tree()->window().open_folder(folder); };
}

void WallpaperButton::entered() { lay_out(); }

void WallpaperButton::lay_out() {
    constexpr double LEFT = 14, TOP = 678, HEIGHT = 30, PADDING = 28;
    const bool busy = maker_.running();
    button_.state = busy ? ButtonState::OFF : ButtonState::ON;
    button_.rim = button_.glass = true;
    button_.label = busy ? filled_text("wallpaper_button_busy", truncated(maker_.progress() * 100))
                         : varn_data().tr_id("wallpaper_button");
    button_.rect.size = {varn_data().text_width(button_.font, button_.label) + PADDING, HEIGHT};
    place({{LEFT, TOP}, button_.rect.size});
}

void WallpaperButton::activate() {
    using Answer = WallpaperMaker::Answer;
    switch (maker_.run()) {
    case Answer::OPENED: say_(filled_text("wallpaper_opened", maker_.folders().output)); break;
    case Answer::STARTED: say_(varn_data().tr_id("wallpaper_creating")); break;
    case Answer::NO_TEMPLATE: say_(varn_data().tr_id("wallpaper_no_template")); break;
    case Answer::NO_DATA: say_(filled_text("wallpaper_failed", "no VARN data")); break;
    case Answer::BUSY: break;
    }
}

void WallpaperButton::report_result() {
    const bool failed = !maker_.error().empty();
    say_(filled_text(failed ? "wallpaper_failed" : "wallpaper_created",
                     failed ? maker_.error() : maker_.folders().output));
}

void WallpaperButton::update(double) {
    const bool has_ended = maker_.running() && maker_.poll();
    if (has_ended) report_result();
    lay_out();
}

void WallpaperButton::pointer(InputEvent& event) {
    event.handled = true;
    if (event.is_press(MouseButton::LEFT)) pressed_ = true;
    if (!event.is_release(MouseButton::LEFT)) return;
    const bool was_pressed = std::exchange(pressed_, false);
    if (was_pressed && covers(event.at)) activate();
}

void WallpaperButton::pointer_entered() {
    hot_ = true;
    if (!maker_.running()) varn_data().play("hoverBeep");
}
