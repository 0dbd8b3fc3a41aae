// What the tooltip of an achievement's icon says.
#pragma once

#include "core/hooks.h"

#include <string>
#include <string_view>

class Trophies;

struct AchievementText {
    std::string title;
    std::string text;
};

template <class V> void fields(V& v, AchievementText& t) {
    v("title", t.title);
    v("text", t.text);
}

/// With the icon's id (see `AchievementIcon`) and the blueprint of the ship whose icons are shown.
inline constexpr Rule<AchievementText(std::string_view, std::string_view, const Trophies&)> tooltip_achievement{
    "tooltip.achievement"};

AchievementText achievement_text(std::string_view id, std::string_view blueprint, const Trophies& won);
