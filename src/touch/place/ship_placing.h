// Where both ships are seen. Cheap: it follows every drag of a finger.
#pragma once

#include "core/transform.h"
#include "touch/room/ship_fit.h"

#include <vector>

class GameScreen;

/// `enemy_window`: from the frame to the HUD's layer. `turned`: the own ship's bow is at the top. `corner`: buttons that
/// lie on the enemy's window, and that the flagship's rooms leave free.
void place_ships(GameScreen& screen, const ShipFit& own, const Transform& enemy_window, bool turned = false,
                 const std::vector<Rect>& corner = {});
