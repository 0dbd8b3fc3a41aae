// Where the two ships stand: side by side, the enemy in its window, or one at a time.
#pragma once

#include "core/rect.h"

class GameScreen;
class ShipState;

/// Puts both views and the window of the enemy where they belong now, and hides the enemy's side when it is gone.
void apply_view(GameScreen& screen);
/// Gives the enemy's window the shape that it has now: the flagship's is larger.
void shape_enemy_window(GameScreen& screen);
/// Whether the enemy is seen in the larger window of the flagship.
bool in_large_window(const GameScreen& screen);

namespace ViewPlacement {
bool is_boss(const ShipState& ship);
/// The frame point at which the ship's origin is pinned. `enemy` none: the ship is alone.
Vec2 player_origin(const ShipState& ship, const ShipState* enemy);
/// `large`: in the window of the flagship.
Vec2 enemy_origin(const ShipState& enemy, bool large);
}
