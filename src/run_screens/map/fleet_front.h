// The hunting fleet on the star map: the part of the sector that it has, and what it will have after the next jump.
#pragma once

class Canvas;
class RunState;

/// Nothing where no fleet hunts.
void draw_fleet_front(Canvas& canvas, const RunState& run);
