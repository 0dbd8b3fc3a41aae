// What fingers need beyond what the mouse does: another layout of the HUD, gestures, buttons of their own. The game
// screen calls these at their moments. A desktop does nothing in any of them, and neither does this class.
#pragma once

#include "core/vec2.h"
#include "engine/input_event.h"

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

    // Each frame.
    virtual void tick(double /*seconds*/) {}

    // Input. True when the event is used up.
    virtual bool pan(InputEvent&) { return false; }
    virtual bool gesture(InputEvent&) { return false; }
    virtual bool button(InputEvent&) { return false; }
};
