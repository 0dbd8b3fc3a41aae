// Doors that slide open, redden when hit and stand broken; and the crystals that seal a room.
#pragma once

#include "core/texture.h"

#include <vector>

class ShipState;
struct ShipDoor;
struct ShipFrame;

class DoorPainter {
  public:
    explicit DoorPainter(const ShipState& ship);

    void update(const ShipState& ship, double seconds);
    /// `hovered`: the door under the pointer, or -1.
    void doors(const ShipFrame& frame, int hovered) const;
    static void crystals(const ShipFrame& frame);

  private:
    /// How a door moves on screen, and what it was like a frame ago.
    struct Motion {
        double open = 0; // 0 to 1
        int health = 0;
        int base = -1; // -1 before the first frame
        double forced = 0;
        double red = 0; // seconds left

        void follow(const ShipDoor& door, double seconds);
    };
    void draw_door(const ShipFrame& frame, const ShipDoor& door, const Motion& motion, bool marked) const;

    std::vector<Motion> motions_; // in the order of the ship's doors
    TexturePtr sheet_;
    TexturePtr highlight_;
};
