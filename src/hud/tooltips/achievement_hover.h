// Shows the tooltip of an achievement's icon.
#pragma once

#include "core/rect.h"

#include <string_view>
#include <vector>

class Node;
class Trophies;
struct AchievementIcon;

/// Requests the tooltip of the icon below the pointer. Returns the icon's index, or -1 if the pointer is over none.
/// `source`: the node that draws the icons. `places`: the area of each icon, in pixels of that node. `blueprint`: the
/// ship whose icons are shown.
int achievement_hover(Node& source, const std::vector<AchievementIcon>& icons, const std::vector<Rect>& places,
                      std::string_view blueprint, const Trophies& won);
