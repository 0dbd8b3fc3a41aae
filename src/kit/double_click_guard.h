// The second half of a double click is not meant for what the first has opened or uncovered. A scene with one of these
// among its nodes gets no such press.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"

class DoubleClickGuard : public Node {
  public:
    void input(InputEvent& event) override;
    void update(double seconds) override;

  private:
    // The last press.
    Handle<Widget> pressed_; // what lay there
    Vec2 pressed_at_;
    double pressed_for_ = 60; // seconds since then
};
