// Where the ships stand in the list of all: they wind along two rows in the order in which they are won, and the last
// two stand apart.
#pragma once

#include "core/rect.h"

namespace ShipListPlaces {
inline constexpr Rect PANEL{112, 110, 1080, 412};
inline constexpr double LOCKED_DROP = 20; // pixels that a ship lies lower whose first layout is locked

/// `place`: in `SHIP_ORDER`.
constexpr Vec2 top_left(int place) {
    constexpr double COLUMN = 205, ROW = 177;
    constexpr Vec2 FIRST = PANEL.pos + Vec2(24, 51);
    if (place >= 8) return PANEL.pos + Vec2(864, 51 + ROW * (place - 8));
    if (place >= 4) return FIRST + Vec2(COLUMN * (7 - place), ROW);
    return FIRST + Vec2(COLUMN * place, 0);
}
}
