#include "title/options/options_window.h"

#include "core/text.h"
#include "engine/canvas.h"
#include "kit/fitted_text.h"
#include "kit/hud_draw.h"
#include "kit/input_mode.h"
#include "profile/game_options.h"
#include "title/options/next_choice.h"
#include "title/options/options_applier.h"

#include <algorithm>

namespace {
constexpr Vec2 WINDOW{230, 140};
constexpr int LINE_FONT = 13, TITLE_FONT = 62, BUTTON_FONT = 63;
constexpr double BUTTONS_END = 1027; // x of their right edges
constexpr int BUTTON_WIDTH = 103, WIPE_WIDTH = 131;

constexpr double VIDEO_X = 261, GAMEPLAY_X = 661;
constexpr double LINE_Y = 224, LINE_STEP = 34, LINE_HEIGHT = 22;
constexpr int LEAST_LINE = 40, MOST_LINE = 360;    // pixels, of its width
constexpr double LINE_REACH = 3, SLIDER_REACH = 6; // pixels around them that count, too

constexpr double MESSAGE_TIME = 2.5; // seconds

struct Column {
    double x = 0;
    std::vector<std::string_view> keys;
};

std::vector<Column> columns() {
    Column video{VIDEO_X, {"fullscreen", "vsync", "frame_limit", "dynamic_bg", "colorblind", "language"}};
    Column gameplay{GAMEPLAY_X, {"event_choice", "show_paths", "achievement_popups", "focus_pause"}};
    if (by_touch())
        gameplay.keys.insert(gameplay.keys.end(), {"phone_layout", "fold_layout"});
    else
        gameplay.keys.insert(gameplay.keys.end(), {"hotkeys", "window_size"});
    return {video, gameplay};
}

std::string text_of(std::string_view key) { return fitted_text(LINE_FONT, game_options().line(key), MOST_LINE); }

struct Slider {
    std::string_view name;
    const char* text_id;
    double GameOptions::*volume;
    Rect box;
    Vec2 label;
};
constexpr Slider SLIDERS[] = {{"sound", "sound_volume", &GameOptions::sound_volume, {557, 481, 200, 20}, {483, 484}},
                              {"music", "music_volume", &GameOptions::music_volume, {557, 531, 200, 20}, {483, 534}}};

const Slider* find_slider(std::string_view name) {
    const auto found =
        std::find_if(std::begin(SLIDERS), std::end(SLIDERS), [&](const Slider& s) { return s.name == name; });
    return found == std::end(SLIDERS) ? nullptr : found;
}

Rect marker(const Slider& slider) { return MenuDraw::slide_marker(slider.box, game_options().*slider.volume); }

bool meets(const Slider& slider, Vec2 at) {
    const Rect reach{slider.box.pos - Vec2(0, SLIDER_REACH), slider.box.size + Vec2(0, 2 * SLIDER_REACH)};
    return reach.contains(at) || marker(slider).contains(at);
}

/// What a click on it says; empty for what does something.
std::string answer_of(std::string_view item) {
    if (item == "wipe") return "Profiles are deleted where they are chosen: in the corner of the title.";
    if (item == "language") return "Only English is available.";
    if (item == "hotkeys") return HudDraw::txt("all_keys");
    return "";
}

int widest_line(const std::string& label) {
    int width = 0;
    for (const auto& line : split(label, "\n")) width = std::max(width, varn_data().text_width(BUTTON_FONT, line));
    return width;
}
}

OptionsWindow::OptionsWindow() {
    visible = false;
    set_size(HudLayout::FRAME);
}

void OptionsWindow::open() {
    hover_.clear();
    message_.clear();
    label_buttons();
    visible = true;
}

void OptionsWindow::close() {
    if (!visible) return;
    let_go();
    visible = false;
    closed.emit();
}

void OptionsWindow::label_buttons() {
    constexpr double CLOSE_Y = 441, MODS_Y = 498, CALIBRATE_Y = 556, HEIGHT = 32;
    constexpr Vec2 WIPE_TOP_RIGHT{389, 480};
    constexpr double WIPE_HEIGHT = 60;
    const auto at_right = [](const std::string& label, double y) {
        const double width = std::max(BUTTON_WIDTH, widest_line(label) + 18);
        return MenuButton{.rect = {BUTTONS_END - width, y, width, HEIGHT}, .label = label, .font = BUTTON_FONT};
    };
    buttons_.clear();
    MenuButton& close = buttons_["close"] = at_right(HudDraw::txt("button_close"), CLOSE_Y);
    close.base = "storeUI/store_close_base.png";
    close.base_off = {-23, -7};
    close.base_min = BUTTON_WIDTH;

    const std::string wipe = HudDraw::txt("button_delete_profile");
    const double width = std::max(WIPE_WIDTH, widest_line(wipe) + 8);
    buttons_["wipe"] = {.rect = {WIPE_TOP_RIGHT - Vec2(width, 0), {width, WIPE_HEIGHT}},
                        .label = wipe,
                        .font = BUTTON_FONT,
                        .corner = 8,
                        .base = "optionsUI/button_deleteprofile_base.png",
                        .base_off = {-15, -15},
                        .base_min = WIPE_WIDTH,
                        .line_h = 26,
                        .y_off = -2};
    buttons_["mods"] = at_right("MOD OPTIONS", MODS_Y);
    buttons_["mods"].slot = true;
    if (!by_touch()) return;
    buttons_["calibrate_hud"] = at_right(upper(HudDraw::txt("calibrate_hud")), CALIBRATE_Y);
    buttons_["calibrate_hud"].slot = true;
}

Rect OptionsWindow::line_rect(std::string_view key) {
    for (const Column& column : columns()) {
        const auto found = std::find(column.keys.begin(), column.keys.end(), key);
        if (found == column.keys.end()) continue;
        const int width = varn_data().text_width(LINE_FONT, text_of(key));
        return {column.x, LINE_Y + LINE_STEP * double(found - column.keys.begin()), double(std::max(width, LEAST_LINE)),
                LINE_HEIGHT};
    }
    return {};
}

Rect OptionsWindow::slider_box(std::string_view name) {
    const Slider* slider = find_slider(name);
    return slider ? slider->box : Rect();
}

std::string OptionsWindow::item_at(Vec2 at) const {
    if (const std::string button = MenuDraw::button_at(buttons_, at); !button.empty()) return button;
    for (const Column& column : columns())
        for (std::string_view key : column.keys)
            if (line_rect(key).grown(LINE_REACH).contains(at)) return std::string(key);
    for (const Slider& slider : SLIDERS)
        if (meets(slider, at)) return std::string(slider.name);
    return "";
}

std::string OptionsWindow::click(Vec2 at) {
    const std::string item = item_at(at);
    if (find_slider(item)) {
        dragged_ = item;
        drag_to(at.x);
    } else {
        press(item);
    }
    return item;
}

void OptionsWindow::press(const std::string& item) {
    if (item == "close") return close();
    if (item == "mods") return mod_options.emit();
    if (item == "calibrate_hud") return in_game ? say(HudDraw::txt("calibrate_hud_in_run")) : calibrate.emit();
    if (const std::string answer = answer_of(item); !answer.empty()) return say(answer);
    if (!item.empty()) game_options().cycle(item);
}

void OptionsWindow::say(std::string_view text) {
    message_ = text;
    message_time_ = MESSAGE_TIME;
}

void OptionsWindow::drag_to(double x) {
    const Slider* slider = find_slider(dragged_);
    if (!slider) return;
    game_options().*slider->volume = MenuDraw::slide_value(slider->box, x);
    apply_volumes(game_options());
}

/// The file is written now and not at every motion.
void OptionsWindow::let_go() {
    if (dragged_.empty()) return;
    dragged_.clear();
    game_options().save();
}

void OptionsWindow::hover(const std::string& item) {
    if (!item.empty() && item != hover_) varn_data().play("hoverBeep");
    hover_ = item;
}

void OptionsWindow::pointer(InputEvent& event) {
    event.handled = true;
    if (event.is_press(MouseButton::LEFT)) click(event.at);
    if (event.is_release(MouseButton::LEFT)) let_go();
    if (event.kind != InputKind::MOTION) return;
    drag_to(event.at.x);
    hover(item_at(event.at));
}

void OptionsWindow::unhandled_key(InputEvent& event) {
    if (!shown() || event.kind != InputKind::KEY || !event.pressed) return;
    event.handled = true;
    if (event.is_press(Key::ESCAPE)) return close();
    use_key(event.key);
}

void OptionsWindow::use_key(Key key) {
    constexpr double STEP = 0.05; // of a volume
    const Slider* slider = find_slider(hover_);
    if (slider && (key == Key::LEFT || key == Key::RIGHT)) {
        double& volume = game_options().*slider->volume;
        volume = std::clamp(volume + (key == Key::RIGHT ? STEP : -STEP), 0.0, 1.0);
        apply_volumes(game_options());
        game_options().save();
    }
    if (!slider && (key == Key::RIGHT || key == Key::ENTER)) press(hover_);
    if (key != Key::UP && key != Key::DOWN) return;
    std::vector<std::string> names;
    for (const Column& column : columns()) names.insert(names.end(), column.keys.begin(), column.keys.end());
    for (const Slider& each : SLIDERS) names.emplace_back(each.name);
    for (const auto& [name, button] : buttons_) names.push_back(name);
    hover(next_choice(names, hover_, key == Key::DOWN ? 1 : -1));
}

void OptionsWindow::update(double seconds) {
    message_time_ -= seconds;
    if (message_time_ <= 0) message_.clear();
}

void OptionsWindow::draw(Canvas& canvas) {
    constexpr double DIMMED = 0.72;
    constexpr Vec2 MESSAGE{640, 600};
    canvas.fill(HudLayout::cover_rect(*this), BLACK.with_alpha(DIMMED));
    MenuDraw::img(canvas, "optionsUI_new.png", WINDOW);
    draw_titles(canvas);
    draw_lines(canvas);
    draw_sliders(canvas);
    for (const auto& [name, button] : buttons_) MenuDraw::text_button(canvas, button, name == hover_);
    HudDraw::text(canvas, LINE_FONT, message_, MESSAGE, MenuDraw::COL_SELECT, Align::CENTER);
}

void OptionsWindow::draw_titles(Canvas& canvas) const {
    const auto title = [&](int font, const char* id, Vec2 at, Align align) {
        HudDraw::text(canvas, font, HudDraw::txt(id), at, MenuDraw::COL_TEXT, align);
    };
    title(BUTTON_FONT, "options_tab", {353, 150}, Align::CENTER);
    title(TITLE_FONT, "options_frame_video", {252, 185}, Align::LEFT);
    title(TITLE_FONT, "options_frame_gameplay", {650, 185}, Align::LEFT);
    title(TITLE_FONT, "options_frame_audio", {413, 433}, Align::LEFT);
}

void OptionsWindow::draw_lines(Canvas& canvas) const {
    for (const Column& column : columns())
        for (std::string_view key : column.keys)
            HudDraw::text(canvas, LINE_FONT, text_of(key), line_rect(key).pos,
                          key == hover_ ? MenuDraw::COL_SELECT : WHITE);
}

void OptionsWindow::draw_sliders(Canvas& canvas) const {
    for (const Slider& slider : SLIDERS) {
        HudDraw::text(canvas, LINE_FONT, HudDraw::txt(slider.text_id), slider.label, WHITE, Align::CENTER);
        MenuDraw::slide_bar(canvas, slider.box, marker(slider), slider.name == hover_ || slider.name == dragged_);
    }
}
