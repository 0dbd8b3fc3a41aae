// A button that looks like the jump button of the command bar. Touch screens have several of them.
#pragma once

#include "core/color.h"
#include "core/vec2.h"

#include <string>
#include <string_view>

class Canvas;

namespace JumpLook {
inline constexpr Vec2 SIZE{98, 55};         // pixels at scale 1
inline constexpr Vec2 SIZE_AT_MAP{118, 66}; // beside the maps
inline constexpr Color LIT_FIELD = Color::bytes(235, 245, 0);
inline constexpr Color LIT_TEXT = Color::bytes(37, 74, 77), LIT_TEXT_HOT = Color::bytes(62, 125, 131);

enum class State { OFF, ON, LIT };

/// `hot`: the pointer is over it, or it is pressed.
void draw(Canvas& canvas, Vec2 at, double scale, std::string_view label, State state, bool hot = false);
}
