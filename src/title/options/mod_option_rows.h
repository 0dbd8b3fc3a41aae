// The lines of the window with the options of mods: what each says, how it looks, and where the pointer meets it.
#pragma once

#include "core/rect.h"

#include <string>
#include <string_view>
#include <vector>

struct OptionRow {
    /// "g:" and the id of a feature, "master" for the switch of the chosen one, "i:" and the id of a setting. Without a
    /// name it cannot be clicked.
    std::string name;
    std::vector<std::string> lines;
    int font = 0;
    Rect rect;
    std::string tag = {}; // a word of warning behind the text
    bool quiet = false;   // has no effect while its feature is off

    // Only of a number.
    Rect slider = {};
    double share = 0; // of the way from its smallest to its largest value
    std::string value = {};

    bool has_slider() const { return slider.size.x > 0; }
};

namespace ModOptionRows {
/// So many lines fit below each other on the left.
inline constexpr int FEATURE_LINES = 11;

/// The panel on the left: one line for each of these features.
std::vector<OptionRow> features(const std::vector<std::string>& ids);
/// The panel on the right: all about one feature.
std::vector<OptionRow> settings_of(std::string_view feature);
}
