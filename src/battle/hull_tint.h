// Space reddens with the player's hull, and greys while the battle is paused.
#pragma once

#include "core/color.h"

class ShipState;

/// White for no ship.
Color hull_tint(const ShipState* player, bool paused);
