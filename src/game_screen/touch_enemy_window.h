// Where a touch screen shows the enemy's window: at its right edge, as large as its art stays sharp.
#pragma once

#include "core/transform.h"

namespace TouchEnemyWindow {
/// From the frame to the canvas. Tall canvases have it at their bottom, others in the middle.
Transform place(Vec2 canvas);

/// On what the flagship is centred in its larger window.
enum class Center { ROOMS, MODEL };
/// As the command line wants it.
Center flagship_center();
}
