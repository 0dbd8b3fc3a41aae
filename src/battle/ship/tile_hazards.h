// What burns or leaks on the tiles of a ship: breaches, fires, and the smoke that a fire leaves.
#pragma once

#include "core/ordered_map.h"
#include "core/texture.h"
#include "core/vec2.h"
#include "gamedata/animation.h"

#include <utility>
#include <vector>

class ShipState;
struct ShipFrame;

class TileHazards {
  public:
    TileHazards();

    void update(const ShipState& ship, double seconds);
    void breaches(const ShipFrame& frame) const;
    void fires(const ShipFrame& frame) const;

    /// The frame of a breach with this much health, 0 to 100: smaller as the crew close it.
    static int breach_frame(double health);

  private:
    using Tile = std::pair<int, int>; // room, and tile in it
    struct Smoke {
        Tile tile;
        double age = 0;   // seconds
        double phase = 0; // of the fire that was there
    };

    void fire(const ShipFrame& frame, Vec2 corner, double phase, double alpha) const;
    void smoke(const ShipFrame& frame, const Smoke& smoke) const;

    OrderedMap<Tile, double> fire_phases_; // seconds, so that neighbours do not flicker in step
    std::vector<Smoke> smokes_;
    TexturePtr fire_;
    TexturePtr smoke_;
    AnimPtr breach_;
    TexturePtr healing_;
};
