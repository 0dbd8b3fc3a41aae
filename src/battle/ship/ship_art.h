// The pictures of one ship. A player's ship has a shield picture of its own; all others share one, and have a hull
// picture with a glow.
#pragma once

#include "core/texture.h"

class ShipState;

struct ShipArt {
    TexturePtr hull;
    TexturePtr floor;
    TexturePtr cloak;
    TexturePtr shield;

    static ShipArt of(const ShipState& ship);
};
