// Seconds above charging weapons; hull points beside both hull bars, which tell more of the hull that is left.
#pragma once

#include "core/color.h"
#include "core/hooks.h"

#include <string>
#include <string_view>

class Canvas;
class EnemyWindow;
class ShipState;
class ShipStatusHud;
class WeaponBox;
class WeaponState;

namespace HullNumbers {
/// Seconds to the weapon's next charge; -1 when nothing charges. `rate`: what augments make of a second.
double cooldown_left(const WeaponState& weapon, int crew_level, double rate);
/// Empty while the player does not want it, or there is nothing to tell.
std::string cooldown_text(const WeaponState& weapon, int crew_level, double rate = 1);
void draw_cooldown(Canvas& canvas, const WeaponBox& box, const WeaponState& weapon, int crew_level);

/// "17/30", or nothing.
std::string hull_text(const ShipState& ship);
void draw_player_hull(Canvas& canvas, const ShipStatusHud& status, const ShipState& ship);
void draw_enemy_hull(Canvas& canvas, const EnemyWindow& window, const ShipState& enemy);

/// `side` is "player" or "enemy".
FilterAnswer<double> hull_fraction(double fraction, const ShipState& ship, std::string_view side);
FilterAnswer<Color> hull_color(const Color& color, const ShipState& ship, std::string_view side);
}
