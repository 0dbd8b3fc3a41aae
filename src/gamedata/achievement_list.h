// The achievements that the game data knows, in the order of its file.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Achievement {
    std::string id;
    std::string img;    // below "img/"
    std::string ship;   // blueprint of the player's ship it belongs to; empty for all ships
    bool multi = false; // earned anew on each difficulty
};

/// Read once, and anew after a reload of the game data; while there are none they are looked for again.
const std::vector<Achievement>& achievements();
/// None when the game knows no such achievement.
const Achievement* achievement(std::string_view id);
