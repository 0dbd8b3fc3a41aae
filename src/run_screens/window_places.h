// Where the windows of a run lie on the 1280x720 frame, in pixels. The ship's screen and the store share one place, and
// whoever puts something beside them (the equipment's drop boxes, panels of mods) looks here.
#pragma once

#include "core/rect.h"
#include "kit/window_frame.h"

namespace WindowPlaces {
/// Top left of the window; everything in it is placed from here.
inline constexpr Vec2 ORIGIN{336, 85};

// The store's window.
inline constexpr Vec2 STORE_SIZE{601, 471};
inline constexpr Vec2 STORE_CLOSE_BASE{445, 463}; // plate of its close button, from the origin

// The ship's screen.
inline constexpr Vec2 SHIP_DONE_BASE{413, 464}; // plate of its accept button, from the origin

// Boxes beside the window, into which things are dropped.
inline constexpr Vec2 DROP_BOXES{-275, 100}; // the first one, from the origin
inline constexpr double DROP_BOX_W = 272;    // also of the one that sells

// Boxes that explain things, in the column to the right of the window.
inline constexpr double INFO_BOX_W = 323;
inline constexpr Vec2 INFO_BOX_OFS{7, 74}; // of the box's frame from the corner of its column

// What has to fit on a touch screen.
inline constexpr Rect WINDOW{ORIGIN - Vec2(0, 25), {600 + 2 * WindowFrame::PAD, 545}};
inline constexpr Rect INFO_COLUMN{ORIGIN + Vec2(600, -25), {2 * WindowFrame::PAD + INFO_BOX_W, 545}};
inline constexpr double MIDDLE_X = WINDOW.pos.x + WINDOW.size.x / 2;
}
