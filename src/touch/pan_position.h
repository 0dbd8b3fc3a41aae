// Which part of a scene that is wider than the canvas is seen, and how the player slides it: by its arrows, two fingers,
// the wheel or the keys. The HUD stays where it is.
#pragma once

#include "engine/input_event.h"
#include "touch/plan.h"

#include <vector>

class GameScreen;
class Node;

class PanPosition {
  public:
    explicit PanPosition(GameScreen& screen)
        : screen_(screen) {}

    /// A layout was made: shows the same part of its scene. One without a scene ends all panning.
    void show(const Measures& now, const Plan& plan);
    /// Back to the left end, before another kind of layout.
    void reset();
    /// The game screen has freed all widgets. Position and fingers stay.
    void forget_widgets();
    /// Its own widgets that shake with the HUD.
    std::vector<Node*> widgets() const;

    void tick(double seconds);
    /// Every event, also one for a window.
    void watch(const InputEvent& event);
    /// True when the event was for the scene.
    bool input(InputEvent& event);

    /// From 0, its left end, to 1.
    double position() const { return position_; }

  private:
    GameScreen& screen_;
    double position_ = 0;
};
