// The HUD's palette, and the one way to paint a power bar.
#pragma once

#include "core/color.h"
#include "core/rect.h"

#include <string_view>

class Canvas;
class SystemState;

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

/// The colour-blind option: states that only colours tell apart also differ in brightness or by a sign.
bool colorblind();

/// Of a skill that cannot grow any more.
Color mastery();
/// Of a system's levels: those it has, and those marked to buy.
Color owned_level();
Color marked_level();

/// `state` is a word of `SystemState::bar_state`, or "white" for a flash; any other paints nothing.
void draw_power_bar(Canvas& canvas, const Rect& bar, std::string_view state);
void draw_bar_outline(Canvas& canvas, const Rect& bar, const Color& color);
void draw_bar_damaged(Canvas& canvas, const Rect& bar, const Color& color);
/// Clear for a system without a lock.
Color lock_outline(const SystemState& system);
}
