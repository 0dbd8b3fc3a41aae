// How large the enemy's ship is in his window, and where.
#pragma once

#include "core/transform.h"
#include "touch/room/ship_fit.h"

#include <vector>

class GameScreen;

/// `window`: from the frame. `corner`: buttons that lie on it.
ShipFit fit_enemy(const GameScreen& screen, const Transform& window, bool large, const std::vector<Rect>& corner = {});
/// The flagship is shown smaller in the usual window, with his rooms beside those buttons.
bool makes_room_for_buttons(const GameScreen& screen, bool large);
