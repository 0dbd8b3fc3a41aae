// Where the star map lies on the 1280x720 frame, in pixels. The last sector adds to it, and mods paint beside its
// buttons.
#pragma once

#include "core/rect.h"
#include "gamedata/run_tuning.h"

namespace StarMapPlaces {
inline constexpr Rect WINDOW{340, 83, 752, 534};
inline constexpr Rect INSIDE = WINDOW.grown(-4); // of its rim
inline constexpr Vec2 CORNER = WINDOW.pos;

inline constexpr Rect CLOSE{CORNER + Vec2(597, 541), {124, 30}};
inline constexpr Rect NEXT_SECTOR{CORNER + Vec2(514, 12), {226, 36}};

/// What the places of beacons are measured from.
inline Vec2 origin() { return CORNER + Vec2(run_tuning().map.origin); }
}
