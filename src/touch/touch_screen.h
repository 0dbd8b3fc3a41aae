// The touch screen's side of the game screen: its layout, and what fingers do on it.
#pragma once

#include "game_screen/touch_hud.h"
#include "touch/finger_input.h"
#include "touch/pan_position.h"

class TouchScreen : public TouchHud {
  public:
    explicit TouchScreen(GameScreen& screen);

    void forget_widgets() override;
    std::vector<Node*> shaken_pieces() const override;

    void tick(double seconds) override;

    void watch(const InputEvent& event) override;
    bool pan(InputEvent& event) override { return pan_.input(event); }
    bool gesture(InputEvent& event) override { return fingers_.gesture(event); }
    bool button(InputEvent& event) override { return fingers_.button(event); }
    bool finger_press(Vec2 at) override { return fingers_.press(at); }
    void finger_release(Vec2 at) override { fingers_.release(at); }

  private:
    PanPosition pan_;
    FingerInput fingers_;
};
