// What the last sector adds to the star map: the flagship and where it goes, how long the base still stands, and a
// button that lets a turn pass. In other sectors nothing of it is drawn, and every question answers none.
#pragma once

#include "core/rect.h"

#include <optional>

class Canvas;
class RunState;
struct WarningMessage;

namespace LastStandMap {
/// -1 for none.
int boss_beacon(const RunState& run);

/// The flagship's mark glides along its next way, again and again: how far it has come, in pixels.
double next_slide(const RunState& run, double slide, double seconds);
/// Where a wait has brought it, in map pixels; none while nobody waits or it stays.
std::optional<Vec2> wait_position(const RunState& run);

// In the order in which the map draws them.
void draw_path(Canvas& canvas, const RunState& run);
void draw_marker(Canvas& canvas, const RunState& run, double degrees, double slide);
void draw_turns_left(Canvas& canvas, const RunState& run);
void draw_warning(Canvas& canvas, const RunState& run, const WarningMessage& warning);
/// What the player has to do there.
void draw_message(Canvas& canvas, const RunState& run, Vec2 at, double width);

/// Whether the button for a wait with fuel is there.
bool offers_wait(const RunState& run);
Rect wait_button();
void draw_wait_button(Canvas& canvas, bool hot);
}
