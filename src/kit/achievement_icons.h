// Icons of achievements: 64 pixels for those of the game data, 32 for a ship's victory and its quest.
#pragma once

#include "core/rect.h"

#include <string>
#include <vector>

class Canvas;
class Trophies;

struct AchievementIcon {
    std::string img; // below "img/"
    int dim = 64;    // pixels, both ways
    std::string id;  // of the achievement, or the ship's blueprint with "_VICTORY" or "_QUEST"
    bool unlocked = false;
    std::string mini = "S_1";    // its small marker
    std::vector<bool> dots = {}; // for each layout of the ship, whether it won
};

/// Which icons get an outline, and whether it shows a choice.
enum class IconOutline { LARGE, LARGE_SELECTED, SMALL_SELECTED, NONE };

namespace MenuDraw {
std::vector<AchievementIcon> ship_achievements(int ship, const Trophies& won);
/// `is_new`: the player has not seen it yet.
void draw_achievement(Canvas& canvas, const AchievementIcon& icon, Vec2 at, IconOutline outline = IconOutline::LARGE,
                      bool is_new = false);

/// The icon's small marker.
void draw_mini(Canvas& canvas, const AchievementIcon& icon, Vec2 at, bool hot);

/// The icon below the pointer, the last of several; -1 without one.
int achievement_at(const std::vector<AchievementIcon>& icons, const std::vector<Rect>& rects, Vec2 pointer);
}
