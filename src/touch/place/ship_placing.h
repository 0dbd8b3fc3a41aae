// Places the views of both ships. This must be fast: it happens for each movement of a finger that pans the scene.
#pragma once

#include "core/transform.h"
#include "touch/room/ship_fit.h"

#include <vector>

class GameScreen;

/// Places the player's ship as `player_fit` says, and the enemy's ship in its window. `enemy_window`: transform from
/// the 1280x720 frame to that window. `turned`: the player's ship is drawn upright, its bow at the top. `buttons`:
/// buttons on the enemy's window, which must cover no room of the flagship.
void place_ships(GameScreen& screen, const ShipFit& player_fit, const Transform& enemy_window, bool turned = false,
                 const std::vector<Rect>& buttons = {});
