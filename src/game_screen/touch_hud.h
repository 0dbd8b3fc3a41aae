// What fingers need beyond what the mouse does: another layout of the HUD, gestures, buttons of their own. The game
// screen calls these at their moments. A desktop does nothing in any of them, and neither does this class.
#pragma once

#include "core/vec2.h"
#include "engine/input_event.h"

#include <memory>

class GameScreen;

class TouchHud {
  public:
    virtual ~TouchHud() = default;

    // Layout.
    /// Places views and HUD pieces; also when the side of the enemy comes or goes.
    virtual void lay_out() {}
    virtual void center_windows() {}
    /// The armament panels stand upright.
    virtual bool weapons_vertical() const { return false; }
    virtual bool drones_vertical() const { return false; }
    /// The flagship has the larger window here too.
    virtual bool large_flagship() const { return false; }
    /// All widgets of the game screen are freed, and those of this class with them: new ones follow.
    virtual void forget_widgets() {}

    // Each frame.
    virtual void tick(double /*seconds*/) {}

    // Input, in this order.
    /// Every event, whoever gets it then: a finger may lift over a window.
    virtual void watch(const InputEvent&) {}
    /// The panel that calibrates the HUD has the pointer: nobody else here gets the event.
    virtual bool calibrates(const InputEvent&) { return false; }
    /// It is there: whoever wants the menu wants to leave it.
    virtual bool leave_calibration() { return false; }
    // True when the event is used up.
    virtual bool pan(InputEvent&) { return false; }
    virtual bool gesture(InputEvent&) { return false; }
    virtual bool button(InputEvent&) { return false; }
    /// The first finger, in place of the left button. True when the press was for the crew list.
    virtual bool finger_press(Vec2 /*at*/) { return false; }
    virtual void finger_release(Vec2 /*at*/) {}
};

/// For a game screen that is played by fingers.
std::unique_ptr<TouchHud> make_touch_hud(GameScreen& screen);
