// What the HUD would say of a ship, in plain letters and bars, for a view that shows one ship alone.
#pragma once

class Canvas;
class ShipState;

/// In pixels of the view, from its top left. `shows_power`: the player's sensors tell how an enemy uses its power.
void draw_plain_hud(Canvas& canvas, const ShipState& ship, bool shows_power);
