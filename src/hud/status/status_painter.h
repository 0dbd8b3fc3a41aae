// Hull, shields, evasion and air of a ship, as the corner of the combat HUD and the columns of the autobattle show them.
#pragma once

#include "core/color.h"
#include "core/vec2.h"
#include "ship/system_name.h"

#include <string_view>

class HudPen;
class ShipState;

namespace StatusPainter {
/// How a bar shows the hull.
struct HullLook {
    explicit HullLook(const ShipState& ship);
    Color color;      // by the points that are left, whatever the ship can carry
    double share = 0; // 0 to 1
};

/// Hackers hinder the system; before that they only look around.
bool is_hacked(const ShipState& ship, SystemName system);
/// How far the next layer of the shield is back, 0 to 1.
double recharge(const ShipState& ship);
Color recharge_color(const ShipState& ship);

// `red`: a warning flashes. `seconds`: a running clock, for what blinks.
void draw_hull(HudPen& pen, const HullLook& look, bool red = false);
void draw_shields(HudPen& pen, const ShipState& ship, double seconds, bool red = false);
void draw_evasion(HudPen& pen, ShipState& ship, double seconds, bool air_red, Vec2 shift = {});
}
