// Which part of a scene that is wider than the canvas is seen, and how the player slides it: by its arrows, two fingers,
// the wheel or the keys. Both ships move, and space behind them a little; the HUD stays where it is.
#pragma once

#include "core/handle.h"
#include "engine/input_event.h"
#include "touch/plan/plan.h"

#include <memory>
#include <set>
#include <vector>

class FingerInput;
class GameScreen;
class PanArrows;
class Tween;
class Widget;

class PanPosition {
  public:
    static constexpr double STEP = 120; // px that a notch of the wheel or a key moves the scene

    PanPosition(GameScreen& screen, FingerInput& fingers)
        : screen_(screen)
        , fingers_(fingers) {}

    /// A layout was made: shows the same part of its scene. One without a scene ends all panning.
    void show(const Plan& plan);
    /// Back to the left end, before another kind of layout.
    void reset();
    /// The game screen has freed all widgets. Position and fingers stay.
    void forget_widgets();

    /// In each frame.
    void tick();
    /// Every event, also one for a window.
    void watch(const InputEvent& event);
    /// True when the event was for the scene.
    bool input(InputEvent& event);

    /// From 0, its left end, to 1.
    double position() const { return position_; }
    /// Something lies beyond the canvas, and no window above it.
    bool can_slide() const;

  private:
    /// Both ships at position 0.
    struct Scene {
        ShipFit ship;
        Transform enemy_window;
        double range = 0; // px
    };

    void slide_to(double position);
    void glide_to(double position);
    void place_scene();
    void show_backing(const std::vector<Rect>& panels);
    bool button(const InputEvent& event);
    bool finger(const InputEvent& event);

    GameScreen& screen_;
    FingerInput& fingers_;
    std::optional<Scene> scene_;
    double position_ = 0;
    std::set<int> down_; // fingers
    Handle<PanArrows> arrows_;
    Handle<Widget> backing_;
    Handle<Tween> glide_;
    bool arrow_pressed_ = false;
    bool switch_read_ = false;
};
