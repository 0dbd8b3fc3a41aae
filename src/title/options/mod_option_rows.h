// The lines of the window with the options of mods. Their names are "g:" and the id of a feature, "master" for the switch
// of the chosen one, and "i:" and the id of a setting.
#pragma once

#include "title/options/option_list.h"

namespace ModOptionRows {
/// So many lines fit below each other on the left.
inline constexpr int FEATURE_LINES = 11;
/// Stands among the features: which mods do not run, and why.
inline constexpr const char* PROBLEMS = "mods that do not run";

/// The panel on the left: one line for each of these features.
std::vector<OptionRow> features(const std::vector<std::string>& ids, std::string_view chosen);
/// The panel on the right: all about one feature.
std::vector<OptionRow> settings_of(std::string_view feature);
}
