// The game's speed with its two buttons, below the scrap.
#pragma once

#include "engine/widget.h"

class GameScreen;
class GameSpeed;
class ShipStatusHud;

class SpeedControl : public Widget {
  public:
    SpeedControl(GameSpeed& speed, const GameScreen& screen, ShipStatusHud& status);

    /// Whether it used the event, whose place is one of the canvas.
    bool use(const InputEvent& event);

    void update(double seconds) override;
    void left() override;
    void draw(Canvas& canvas) override;

  private:
    void fit();
    Rect button(int direction) const;
    /// -1 slower, 1 faster, 0 beside both.
    int button_at(Vec2 at) const;
    void draw_button(Canvas& canvas, int direction) const;

    GameSpeed& speed_;
    const GameScreen& screen_; // around the control
    ShipStatusHud& status_;    // its parent
    int hovered_ = 0;
    bool pressed_ = false;
};
