// What fingers do in a battle: taps, a finger that holds while another takes power or draws a box, and the buttons that
// stand for keys. While the player chooses a target, or what selected crew shall do, the battle waits.
#pragma once

#include "core/handle.h"
#include "engine/input_event.h"
#include "touch/plan/plan.h"

#include <memory>

class GameScreen;
class TouchButtons;
class TouchGestures;
class TouchPowerToggle;

class FingerInput {
  public:
    explicit FingerInput(GameScreen& screen);
    ~FingerInput();

    /// A layout was made: PAUSE, CANCEL and the power toggle go to their places.
    void show(const Measures& now, const Plan& plan);
    /// The game screen has freed all widgets.
    void forget_widgets();

    void tick(double seconds);
    /// Every event, also one for a window.
    void watch(const InputEvent& event);
    // True when the event goes no further in the game screen.
    bool gesture(InputEvent& event);
    bool button(InputEvent& event);
    // The first finger, as the left button. True when the press was for the crew list.
    bool press(Vec2 at);
    void release(Vec2 at);

    /// Another finger gives the first one a new meaning: whatever it has pressed must forget it.
    void cancel_first_tap();
    /// Second fingers slide the scene now, and take no power.
    bool scene_slides = false;

  private:
    TouchGestures& gestures();
    bool on_hud(Vec2 at) const;
    bool aiming() const;
    bool takes() const;

    void wait_for_choice();
    void end_wait();
    void show_controls();
    void forget_press();
    Vec2 place_of_no_tap(Vec2 at) const;
    bool press_button(Vec2 at);
    bool press_toggle(Vec2 at);
    void cancel_all();
    void tap_to_take(Vec2 at);

    GameScreen& screen_;
    std::unique_ptr<TouchGestures> gestures_; // of one build of the screen
    Handle<TouchButtons> buttons_;
    Handle<TouchPowerToggle> toggle_;
    bool toggle_placed_ = false;   // the layout has room for it
    bool choosing_ = false;        // the battle waits, or the player let it go on
    bool press_taken_ = false;     // by a button here, which also gets the release
    bool release_is_done_ = false; // the first finger's tap was cancelled, and with it its release
    bool injecting_ = false;       // events come from here, not from a finger
};
