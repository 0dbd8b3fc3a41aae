// What fingers do in a battle: taps, a finger that holds while another takes power or draws a box, and the buttons that
// stand for keys.
#pragma once

#include "engine/input_event.h"
#include "touch/plan.h"

#include <vector>

class GameScreen;
class Node;

class FingerInput {
  public:
    explicit FingerInput(GameScreen& screen)
        : screen_(screen) {}

    /// A layout was made: PAUSE, CANCEL and the power toggle go to their places.
    void show(const Measures& now, const Plan& plan);
    /// The game screen has freed all widgets.
    void forget_widgets();
    /// Its own widgets that shake with the HUD.
    std::vector<Node*> widgets() const;

    void tick(double seconds);
    /// Every event, also one for a window.
    void watch(const InputEvent& event);
    // True when the event goes no further in the game screen.
    bool gesture(InputEvent& event);
    bool button(InputEvent& event);
    // The first finger, as the left button. True when the press was for the crew list.
    bool press(Vec2 at);
    void release(Vec2 at);

  private:
    GameScreen& screen_;
};
