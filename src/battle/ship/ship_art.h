// The pictures of one ship. A player's ship has its own; all others glow and share one shield.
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
