// The small picture of a player's ship.
#pragma once

#include "core/texture.h"

/// The picture of a ship in this layout, or in layout A if this layout has none. `ship`: the ship's number. Null if
/// there is no such ship.
TexturePtr mini_ship(int ship, int layout);
