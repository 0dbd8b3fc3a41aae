#include "title/options/mod_options_window.h"

#include "core/format.h"
#include "core/numbers.h"
#include "core/text.h"
#include "engine/canvas.h"
#include "hud/tooltips/tooltip_service.h"
#include "kit/fitted_text.h"
#include "kit/hud_draw.h"
#include "kit/window_frame.h"
#include "mod/mods.h"
#include "mod/plain_value.h"
#include "mod/settings.h"
#include "title/options/next_choice.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr Rect FRAME{130, 112, 1089, 500}, LEFT{150, 172, 400, 410}, RIGHT{590, 172, 610, 410};
constexpr int LINE_FONT = 13, TAG_FONT = 12, TITLE_FONT = 62, BUTTON_FONT = 63;
constexpr double LINE_REACH = 3, SLIDER_REACH = 6; // pixels around them that count, too

Rect marker(const OptionRow& row) { return MenuDraw::slide_marker(row.slider, row.share); }

bool meets(const OptionRow& row, Vec2 at) {
    if (row.name.empty()) return false;
    if (row.rect.grown(LINE_REACH).contains(at)) return true;
    if (!row.has_slider()) return false;
    const Rect reach{row.slider.pos - Vec2(0, SLIDER_REACH), row.slider.size + Vec2(0, 2 * SLIDER_REACH)};
    return reach.contains(at) || marker(row).contains(at);
}

const SettingItem* setting_of(const std::string& name) {
    return name.starts_with("i:") ? settings().item(name.substr(2)) : nullptr;
}

MenuButton button(const char* text_id, double x, const char* base, int base_width, bool from_right) {
    constexpr double Y = 619, HEIGHT = 32;
    const std::string label = HudDraw::txt(text_id);
    const double width = std::max(base_width, varn_data().text_width(BUTTON_FONT, label) + 6);
    return {.rect = {from_right ? x - width : x, Y, width, HEIGHT},
            .label = label,
            .font = BUTTON_FONT,
            .base = base,
            .base_off = {-23, -7},
            .base_min = base_width};
}
}

ModOptionsWindow::ModOptionsWindow() {
    visible = false;
    set_size(HudLayout::FRAME);
}

void ModOptionsWindow::open() {
    hover_.clear();
    dragged_.clear();
    rebuild();
    visible = true;
}

void ModOptionsWindow::close() {
    if (!visible) return;
    let_go();
    visible = false;
    closed.emit();
}

// ---- Groups and pages ----------------------------------------------------------------------------------------------

/// With more than one page, their buttons take the last line.
int ModOptionsWindow::per_page() const {
    constexpr int ALL = ModOptionRows::FEATURE_LINES;
    return settings().groups().size() <= ALL ? ALL : ALL - 1;
}

int ModOptionsWindow::pages() const {
    return std::max(1, (int(settings().groups().size()) + per_page() - 1) / per_page());
}

std::vector<std::string> ModOptionsWindow::page_groups() const {
    std::vector<std::string> ids = settings().group_ids();
    const size_t first = std::min(size_t(page_ * per_page()), ids.size());
    const size_t last = std::min(first + size_t(per_page()), ids.size());
    return {ids.begin() + std::ptrdiff_t(first), ids.begin() + std::ptrdiff_t(last)};
}

/// Mods may have come or gone since the last time.
void ModOptionsWindow::rebuild() {
    const std::vector<std::string> ids = settings().group_ids();
    const auto wanted = std::find_if(ids.begin(), ids.end(), [&](const auto& id) { return expanded.contains(id); });
    expanded.clear();
    if (wanted != ids.end()) {
        selected_ = *wanted;
        page_ = int(wanted - ids.begin()) / per_page();
    } else if (std::find(ids.begin(), ids.end(), selected_) == ids.end()) {
        selected_ = ids.empty() ? "" : ids.front();
        page_ = 0;
    }
    page_ = std::clamp(page_, 0, pages() - 1);
    buttons_.clear();
    buttons_["close"] = button("button_close", 1190, "storeUI/store_close_base.png", 103, true);
    buttons_["defaults"] = button("button_defaults", 160, "optionsUI/defaults_base.png", 165, false);
    add_page_buttons();
}

void ModOptionsWindow::add_page_buttons() {
    constexpr Rect FIRST{167, 548, 30, 24};
    constexpr double STEP = 36;
    for (int i = 0; i < pages() && pages() > 1; ++i)
        buttons_[formatted("page:%d", i)] = {.rect = FIRST.moved({STEP * i, 0}),
                                             .state = i == page_ ? ButtonState::SELECTED : ButtonState::ON,
                                             .label = formatted("%d", i + 1),
                                             .font = TITLE_FONT,
                                             .rim = true};
}

std::vector<OptionRow> ModOptionsWindow::rows() const {
    std::vector<OptionRow> rows = ModOptionRows::features(page_groups());
    for (OptionRow& row : ModOptionRows::settings_of(selected_)) rows.push_back(std::move(row));
    return rows;
}

Rect ModOptionsWindow::touch_group() const {
    constexpr Rect TAB{123, 70, 200, 42}, BUTTONS{150, 612, 1050, 48};
    return FRAME.grown(WindowFrame::PAD).merged(TAB).merged(BUTTONS);
}

// ---- What the player does ------------------------------------------------------------------------------------------

std::string ModOptionsWindow::item_at(Vec2 at) const {
    if (const std::string button = MenuDraw::button_at(buttons_, at); !button.empty()) return button;
    for (const OptionRow& row : rows())
        if (meets(row, at)) return row.name;
    return "";
}

std::string ModOptionsWindow::click(Vec2 at, bool back) {
    const std::string item = item_at(at);
    const SettingItem* setting = setting_of(item);
    if (!setting || setting->type != SettingType::FLOAT) {
        press(item, back);
    } else if (!back) {
        dragged_ = setting->id;
        drag_to(at.x);
    }
    return item;
}

void ModOptionsWindow::press(const std::string& item, bool back) {
    if (item == "close") return close();
    if (item == "defaults") return forget_choices();
    if (item.starts_with("page:")) return turn_to(parse_int(item));
    if (const SettingItem* setting = setting_of(item)) return press_setting(*setting, back);
    if (item.starts_with("g:") && item.substr(2) != selected_)
        selected_ = item.substr(2);
    else if (!item.empty())
        settings().set_group_enabled(selected_, !settings().group_raw(selected_));
}

void ModOptionsWindow::press_setting(const SettingItem& item, bool back) {
    const Value now = settings().raw(item.id);
    if (item.type == SettingType::BOOL) return settings().set_value(item.id, !as_bool(now));
    if (item.type != SettingType::ENUM || item.options.empty()) return;
    const auto found =
        std::find_if(item.options.begin(), item.options.end(), [&](const std::string& o) { return now == o; });
    const int from = found == item.options.end() ? 0 : int(found - item.options.begin());
    settings().set_value(item.id, item.options[size_t(wrapped(from + (back ? -1 : 1), int(item.options.size())))]);
}

void ModOptionsWindow::turn_to(int page) {
    page_ = std::clamp(page, 0, pages() - 1);
    selected_ = page_groups().front();
    rebuild();
}

void ModOptionsWindow::forget_choices() {
    settings().reset_user();
    varn_data().clear_data_cache(); // mods may have changed its texts
    rebuild();
}

void ModOptionsWindow::drag_to(double x) {
    const SettingItem* item = settings().item(dragged_);
    if (!item) return;
    for (const OptionRow& row : ModOptionRows::settings_of(item->group)) {
        if (row.name != "i:" + item->id) continue;
        const double value = lerp(item->min, item->max, MenuDraw::slide_value(row.slider, x));
        settings().try_value(item->id, item->step > 0 ? std::round(value / item->step) * item->step : value);
    }
}

/// The file is written now and not at every motion.
void ModOptionsWindow::let_go() {
    if (dragged_.empty()) return;
    dragged_.clear();
    settings().save();
}

void ModOptionsWindow::hover(const std::string& item) {
    if (!item.empty() && item != hover_) varn_data().play("hoverBeep");
    hover_ = item;
}

void ModOptionsWindow::pointer(InputEvent& event) {
    event.handled = true;
    if (event.is_press(MouseButton::LEFT)) click(event.at);
    if (event.is_press(MouseButton::RIGHT)) click(event.at, true);
    if (event.is_release(MouseButton::LEFT)) let_go();
    if (event.kind != InputKind::MOTION) return;
    drag_to(event.at.x);
    hover(item_at(event.at));
}

void ModOptionsWindow::unhandled_key(InputEvent& event) {
    if (!shown() || event.kind != InputKind::KEY || !event.pressed) return;
    event.handled = true;
    if (event.is_press(Key::ESCAPE) || event.is_press(Key::F10)) return close();
    use_key(event.key);
}

void ModOptionsWindow::use_key(Key key) {
    if (key == Key::LEFT || key == Key::RIGHT) return step_hovered(key == Key::RIGHT ? 1 : -1);
    if (key == Key::ENTER) return setting_of(hover_) ? step_hovered(1) : press(hover_, false);
    if (key != Key::UP && key != Key::DOWN) return;
    std::vector<std::string> names;
    for (const OptionRow& row : rows())
        if (!row.name.empty()) names.push_back(row.name);
    for (const auto& [name, button] : buttons_) names.push_back(name);
    hover(next_choice(names, hover_, key == Key::DOWN ? 1 : -1));
}

void ModOptionsWindow::step_hovered(int steps) {
    const SettingItem* item = setting_of(hover_);
    if (!item) return;
    if (item->type != SettingType::FLOAT) return press_setting(*item, steps < 0);
    constexpr double PART = 0.05; // of the way, where a setting has no steps of its own
    const double step = item->step > 0 ? item->step : (item->max - item->min) * PART;
    settings().set_value(item->id, as_real(settings().raw(item->id)) + steps * step);
}

void ModOptionsWindow::update(double) {
    if (!visible) return;
    const std::string below_pointer = item_at(tooltips().local_pointer(*this));
    if (tooltips().debug_pointer) hover_ = below_pointer;
    const SettingItem* item = hover_ == below_pointer ? setting_of(hover_) : nullptr;
    if (item) tooltips().request(item->tooltip, {.source = this});
}

// ---- Drawing -------------------------------------------------------------------------------------------------------

void ModOptionsWindow::draw(Canvas& canvas) {
    constexpr double DIMMED = 0.75;
    canvas.fill(HudLayout::cover_rect(*this), BLACK.with_alpha(DIMMED));
    draw_panels(canvas);
    draw_problems(canvas);
    for (const OptionRow& row : rows()) draw_row(canvas, row);
    for (const auto& [name, button] : buttons_) MenuDraw::text_button(canvas, button, name == hover_);
}

void ModOptionsWindow::draw_panels(Canvas& canvas) const {
    constexpr Vec2 FIRST_LINE{167, 188};
    constexpr double TITLE_EDGES = 16;
    const SettingGroup* group = settings().groups().find(selected_);
    WindowFrame::draw(canvas, FRAME);
    MenuDraw::controls_tab(canvas, "MOD OPTIONS");
    MenuDraw::options_frame(canvas, LEFT, "FEATURES");
    MenuDraw::options_frame(canvas, RIGHT,
                            group ? fitted_text(TITLE_FONT, upper(group->label), RIGHT.size.x - TITLE_EDGES)
                                  : std::string());
    if (!group) HudDraw::text(canvas, LINE_FONT, "No settings (no mods loaded).", FIRST_LINE);
}

void ModOptionsWindow::draw_problems(Canvas& canvas) const {
    constexpr Rect BETWEEN_BUTTONS{350, 618, 715, 34};
    constexpr Color PROBLEM{1.0f, 0.6f, 0.5f, 1};
    const std::vector<std::string>& all = mods().errors();
    const double line = varn_data().line_height(TAG_FONT);
    const size_t shown = std::min(all.size(), size_t(BETWEEN_BUTTONS.size.y / std::max(line, 1.0)));
    Vec2 at = BETWEEN_BUTTONS.pos;
    for (size_t i = all.size() - shown; i < all.size(); ++i, at.y += line) {
        const size_t folder = all[i].rfind('/', all[i].find(": ")); // the name of the last one is enough
        const std::string text = folder == std::string::npos ? all[i] : all[i].substr(folder + 1);
        HudDraw::text(canvas, TAG_FONT, fitted_text(TAG_FONT, text, BETWEEN_BUTTONS.size.x), at, PROBLEM);
    }
}

void ModOptionsWindow::draw_row(Canvas& canvas, const OptionRow& row) const {
    constexpr Color DIM{0.58f, 0.58f, 0.58f, 1}, TAG{1.0f, 0.8f, 0.4f, 1};
    constexpr Rect BAND{156, -6, 388, 30}; // x of the screen, y from the line
    constexpr Vec2 TAG_OFFSET{10, 2};
    constexpr double VALUE_GAP = 12;
    const bool selected = row.name == "g:" + selected_;
    const bool hot = !row.name.empty() && (row.name == hover_ || row.name == "i:" + dragged_);
    if (selected) canvas.fill(BAND.moved({0, row.rect.pos.y}), WHITE.with_alpha(0.12));
    const Color color = hot || selected    ? MenuDraw::COL_SELECT
                        : row.name.empty() ? MenuDraw::COL_ON
                        : row.quiet        ? DIM
                                           : WHITE;
    Vec2 at = row.rect.pos;
    for (const std::string& line : row.lines) {
        HudDraw::text(canvas, row.font, line, at, color);
        at.y += varn_data().line_height(row.font);
    }
    if (!row.tag.empty())
        HudDraw::text(canvas, TAG_FONT, "[" + row.tag + "]", Vec2(row.rect.end().x, row.rect.pos.y) + TAG_OFFSET, TAG);
    if (!row.has_slider()) return;
    MenuDraw::slide_bar(canvas, row.slider, marker(row), hot);
    HudDraw::text(canvas, LINE_FONT, row.value, {row.slider.end().x + VALUE_GAP, row.rect.pos.y}, color);
}
