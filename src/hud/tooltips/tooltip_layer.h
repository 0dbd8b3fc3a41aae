// Gives the tooltip its time, hears the finger, and draws the box above everything but the aiming cursor. One in the
// tree, beside the scenes, for as long as the program runs.
#pragma once

#include "engine/layer.h"

class TooltipService;

class TooltipLayer : public Layer {
  public:
    static constexpr int NUMBER = 120;

    TooltipLayer();
    void entered() override;
    void left() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    void hear(InputEvent& event);
    void hear_finger(InputEvent& event);
    void note_place(const InputEvent& event);
    void lift_finger();
    bool is_due(const TooltipService& service) const;
    void resolve(TooltipService& service) const;
    Vec2 place(const TooltipService& service, Vec2 size, double zoom) const;

    double rested_ = 0; // seconds
    Vec2 rested_at_{-1e9, -1e9};
    bool has_moved_ = false; // since the press
    int frame_ = 0;
};
