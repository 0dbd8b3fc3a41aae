#include "title/options/mod_option_rows.h"

#include "core/format.h"
#include "kit/fitted_text.h"
#include "kit/hud_draw.h"
#include "mod/mods.h"
#include "mod/plain_value.h"
#include "mod/settings.h"

#include <algorithm>

namespace {
constexpr int LINE_FONT = OptionRow::FONT, SMALL_FONT = 12;
constexpr double STEP = OptionRow::STEP;
constexpr Vec2 FEATURES{167, 188}, SETTINGS{607, 188};
constexpr double FEATURES_WIDTH = 370, SETTINGS_WIDTH = 576, BOTTOM = 582;
constexpr Color QUIET{0.58f, 0.58f, 0.58f, 1}; // without effect while its feature is off
constexpr double BELOW_TEXT = 16;              // from the description to the next line
constexpr int LEAST_TEXT = 2;                  // lines that the description gets at any rate
constexpr double TAG_GAP = 10;
constexpr Color PROBLEM{1.0f, 0.6f, 0.5f, 1};
constexpr int PROBLEM_GAP = 8;

constexpr double SLIDER_X = 923;
constexpr Vec2 SLIDER{200, 20};
constexpr double VALUE_WIDTH = 60;

/// "[gameplay]": its brackets are drawn.
double tag_room(const std::string& tag) {
    return tag.empty() ? 0 : varn_data().text_width(SMALL_FONT, "[" + tag + "]") + TAG_GAP;
}

std::string word_of(bool on) { return HudDraw::txt(on ? "on" : "off"); }

/// Up to two digits behind the point, and none that say nothing.
std::string short_number(double value) {
    std::string text = formatted("%.2f", value);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text == "-0" ? "0" : text;
}

OptionRow slider_row(Vec2 at, const SettingItem& item) {
    OptionRow row = OptionRow::line(at, "i:" + item.id, fitted_text(LINE_FONT, item.label, SLIDER_X - at.x - TAG_GAP));
    const double value = as_real(settings().raw(item.id));
    row.slider = {{SLIDER_X, at.y + 1}, SLIDER};
    const double way = item.max - item.min;
    row.share = way > 0 ? (value - item.min) / way : 0;
    if (way > 0 && item.step > 0) row.step = item.step / way;
    row.value = fitted_text(LINE_FONT, short_number(value), VALUE_WIDTH);
    return row;
}

OptionRow choice_row(Vec2 at, const SettingItem& item) {
    const Value raw = settings().raw(item.id);
    const auto* word = raw.as<std::string>();
    const std::string value = item.type == SettingType::BOOL ? word_of(as_bool(raw)) : word ? *word : raw.text();
    const std::string tag =
        item.gameplay ? HudDraw::txt(settings().is_frozen(item.id) ? "mod_option_next_run" : "mod_option_gameplay")
                      : "";
    OptionRow row =
        OptionRow::line(at, "i:" + item.id, fitted_line(LINE_FONT, item.label, value, SETTINGS_WIDTH - tag_room(tag)));
    row.tag = tag;
    return row;
}

/// Wrapped to at most so many lines.
OptionRow text_row(Vec2 at, const std::string& text, int most, const Color& color) {
    std::vector<std::string> lines = varn_data().wrap(SMALL_FONT, text, SETTINGS_WIDTH);
    if (lines.size() > size_t(most)) {
        lines.resize(size_t(most));
        lines.back() = fitted_text(SMALL_FONT, lines.back(), SETTINGS_WIDTH - 20) + " ...";
    }
    const double height = double(lines.size()) * varn_data().line_height(SMALL_FONT);
    return {.name = "",
            .lines = std::move(lines),
            .font = SMALL_FONT,
            .rect = {at, {SETTINGS_WIDTH, height}},
            .color = color};
}

int lines_in(double room) { return int(room / std::max(varn_data().line_height(SMALL_FONT), 1)); }

/// As long as it leaves room for this many settings below.
OptionRow description(Vec2 at, const std::string& text, int settings_below) {
    const double room = BOTTOM - at.y - BELOW_TEXT - settings_below * STEP;
    return text_row(at, text, std::max(lines_in(room), LEAST_TEXT), MenuDraw::COL_ON);
}

/// Each gets the same share of the panel.
std::vector<OptionRow> problems() {
    const std::vector<std::string>& all = mods().errors();
    const double share = (BOTTOM - SETTINGS.y) / double(all.size());
    std::vector<OptionRow> rows;
    Vec2 at = SETTINGS;
    for (const std::string& problem : all) {
        const size_t folder = problem.rfind('/', problem.find(": ")); // the name of the last one is enough
        const std::string text = folder == problem.npos ? problem : problem.substr(folder + 1);
        rows.push_back(text_row(at, text, std::max(lines_in(share - PROBLEM_GAP), 1), PROBLEM));
        at.y = rows.back().rect.end().y + PROBLEM_GAP;
        if (at.y > BOTTOM) break;
    }
    return rows;
}

OptionRow feature_line(Vec2 at, const std::string& id) {
    const SettingGroup* group = settings().groups().find(id);
    const std::string tag = settings().group_gameplay(id) ? HudDraw::txt("mod_option_gameplay") : "";
    OptionRow row = OptionRow::line(at, "g:" + id,
                                    fitted_line(LINE_FONT, group ? group->label : id, word_of(settings().group_raw(id)),
                                                FEATURES_WIDTH - tag_room(tag)));
    row.tag = tag;
    return row;
}

OptionRow problems_line(Vec2 at) {
    OptionRow row = OptionRow::line(at, formatted("g:%s", ModOptionRows::PROBLEMS),
                                    fitted_line(LINE_FONT, HudDraw::txt("mod_problems"),
                                                formatted("%d", int(mods().errors().size())), FEATURES_WIDTH));
    row.color = PROBLEM;
    return row;
}
}

std::vector<OptionRow> ModOptionRows::features(const std::vector<std::string>& ids, std::string_view chosen) {
    std::vector<OptionRow> rows;
    Vec2 at = FEATURES;
    for (const std::string& id : ids) {
        rows.push_back(id == PROBLEMS ? problems_line(at) : feature_line(at, id));
        rows.back().chosen = id == chosen;
        at.y += STEP;
    }
    return rows;
}

std::vector<OptionRow> ModOptionRows::settings_of(std::string_view feature) {
    if (feature == PROBLEMS) return problems();
    const SettingGroup* group = settings().groups().find(feature);
    if (!group) return {};
    const bool on = settings().group_raw(feature);
    Vec2 at = SETTINGS;
    std::vector<OptionRow> rows{OptionRow::line(
        at, "master", fitted_line(LINE_FONT, group->label, HudDraw::txt(on ? "enabled" : "disabled"), SETTINGS_WIDTH))};
    at.y += STEP;
    if (!group->desc.empty()) {
        rows.push_back(description(at, group->desc, int(group->items.size())));
        at.y = rows.back().rect.end().y + BELOW_TEXT;
    }
    for (const std::string& id : group->items) {
        const SettingItem* item = settings().item(id);
        if (!item || at.y + OptionRow::HEIGHT > BOTTOM) continue;
        rows.push_back(item->type == SettingType::FLOAT ? slider_row(at, *item) : choice_row(at, *item));
        if (!on) rows.back().color = QUIET;
        at.y += STEP;
    }
    return rows;
}
