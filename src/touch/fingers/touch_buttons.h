// PAUSE and CANCEL for a player without keys and without a right mouse button, in the look of the jump button. They take
// no clicks themselves: whoever hears the fingers asks `button_at`.
#pragma once

#include "core/rect.h"
#include "engine/widget.h"

class TouchButtons : public Widget {
  public:
    static constexpr double GAP = 2; // px between the two, unscaled

    enum class Button { NONE, PAUSE, CANCEL_ALL };

    TouchButtons();

    /// `corner`: the top left of the right button, or of the lower one.
    void put(Vec2 corner, double size);
    /// In its own pixels.
    Rect rect_of(Button button) const;
    /// `CANCEL_ALL` only while it is shown.
    Button button_at(Vec2 canvas_point) const;

    bool stacked = false;      // CANCEL above PAUSE, else beside it
    bool cancel_left = false;  // of PAUSE
    bool cancel_shown = false; // there is something to cancel
    bool paused = false;       // PAUSE is lit
    Button pressed = Button::NONE;

    void draw(Canvas& canvas) override;

  private:
    Vec2 corner_;
    double size_ = 1;
};
