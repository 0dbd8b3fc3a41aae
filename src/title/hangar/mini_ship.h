// The small picture of a player's ship.
#pragma once

#include "core/texture.h"

/// A layout without one has that of the first. None for numbers that name no ship.
TexturePtr mini_ship(int ship, int layout);
