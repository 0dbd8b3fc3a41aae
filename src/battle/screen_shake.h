// Jolts pieces of the screen when the player's hull is struck. It runs after everything else has its place, and puts
// every piece back where it was.
#pragma once

#include "core/handle.h"
#include "core/random.h"
#include "engine/node.h"

#include <functional>
#include <vector>

class ShipState;

class ScreenShake : public Node {
  public:
    static constexpr double FRAME = 1.0 / 60; // seconds of one motion step

    /// `targets` lists the pieces to move; `pds_shot` tells, once each, of a shot of a planet's defence.
    ScreenShake(Handle<ShipState> player, std::function<std::vector<Node*>()> targets,
                std::function<bool()> pds_shot = {});

    void update(double seconds) override;

    void on_hull_damage(int points);
    void on_pds_shot();
    void shake_step();
    /// Puts everything back and forgets it: for whoever rearranges the screen.
    void restore();

    bool active() const;

  private:
    struct Moved {
        Handle<Node> piece;
        Vec2 base;
        Vec2 offset;
    };

    void apply();

    Handle<ShipState> player_;
    std::function<std::vector<Node*>()> targets_;
    std::function<bool()> pds_shot_;
    double timer_ = 0; // seconds left
    Vec2 desired_, current_, change_;
    double left_over_ = 0; // frame time not yet turned into steps
    std::vector<Moved> moved_;
    Rng rng_;
};
