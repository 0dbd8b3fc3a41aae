// The colours that all screens share for texts, marks and bars.
#pragma once

#include "core/color.h"

namespace VarnColors {
inline constexpr Color GREEN = Color::bytes(100, 255, 100);
inline constexpr Color RED = Color::bytes(255, 50, 50);
inline constexpr Color BLUE = Color::bytes(133, 231, 237);
inline constexpr Color PURPLE_HACK = Color::bytes(207, 70, 253);
inline constexpr Color YELLOW = Color::bytes(255, 255, 50);
inline constexpr Color ORANGE = Color::bytes(255, 153, 76);
inline constexpr Color GREY = Color::bytes(125, 125, 125);
inline constexpr Color LOST = Color::bytes(40, 210, 230);
inline constexpr Color BATTERY = Color::bytes(230, 110, 30);
inline constexpr Color BONUS = Color::bytes(255, 250, 90);
inline constexpr Color WHITE = Color::bytes(235, 235, 235);

/// The player's option; whoever keeps the options sets it.
inline bool colorblind = false;
}
