// Lights that pulse over rooms in danger, and sparks in rooms whose system is stunned or hacked.
#pragma once

#include "core/texture.h"
#include "gamedata/animation.h"

#include <vector>

class ShipState;
struct ShipFrame;

class Alarms {
  public:
    Alarms();

    /// `time`: see `ShipFrame`.
    void update(const ShipState& ship, double time);
    void lights(const ShipFrame& frame) const;
    void sparks(const ShipFrame& frame) const;

    /// Burning rooms, then others that leak. None on a ship without an oxygen system.
    static std::vector<int> warning_light_rooms(const ShipState& ship);

  private:
    /// One room that sparks. The look changes with each loop of the animation.
    struct Sparks {
        int room = -1;
        double start = 0; // seconds on the view's clock
        int loop = -1;
        int quarter_turns = 0;
        bool mirrored = false;
        int half = 0; // which half of the picture fills a narrow room
    };

    /// How often the animation has run since the room began to spark.
    double loops(const Sparks& sparks, double time) const;
    void draw(const ShipFrame& frame, const Sparks& sparks, const Rect& cell) const;
    void tile(const ShipFrame& frame, const Rect& room, const Rect& cell) const;

    std::vector<Sparks> sparks_;
    AnimPtr spark_;
    TexturePtr light_;
    TexturePtr glow_;
};
