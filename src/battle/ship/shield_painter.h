// The shield around a ship: its bubble, the super shield over it, and a layer that pops or spreads from a point.
#pragma once

#include "core/rect.h"
#include "core/texture.h"

class Canvas;
class ShipState;

class ShieldPainter {
  public:
    explicit ShieldPainter(TexturePtr picture)
        : picture_(std::move(picture)) {}

    void bubble(Canvas& canvas, const ShipState& ship) const;
    /// What spreads over the bubble of a player's ship: a super shield that comes up, or the hole where a layer was.
    void wave(Canvas& canvas, const ShipState& ship) const;

    /// Where a picture of this size lies: a player's as it is, the common one stretched to the ship's shield.
    static Rect bubble_rect(const ShipState& ship, Vec2i picture_size);

  private:
    TexturePtr picture_;
};
