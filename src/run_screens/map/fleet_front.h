// Draws the hunting fleet on the star map.
#pragma once

class Canvas;
class RunState;

/// Draws the part of the sector that the hunting fleet has taken, and the part that it will take at the player's next
/// jump. Draws nothing if no fleet hunts the ship.
void draw_fleet_front(Canvas& canvas, const RunState& run);
