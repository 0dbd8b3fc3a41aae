// Where the player's ship stands on the 1280x720 frame. A few rules need it: what comes from behind the ship, like the
// shot of a planet's gun, starts at a place of the frame.
#pragma once

#include "core/vec2.h"

namespace FramePlace {
inline constexpr Vec2 FRAME{1280, 720};
inline constexpr Vec2 PLAYER_SHIP{350, 170}; // of its point (0, 0), while no enemy is shown
}
