// The plus/minus switch for touch screens. It decides whether a tap on a system, weapon or drone gives it power or
// takes power away. Without the switch, a tap gives power, as a click does.
//
// The widget does not handle input: the code for fingers calls `half_at` and `press`.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"

#include <functional>

class TouchPowerToggle : public Widget {
  public:
    // The areas of the two halves, in the switch's own pixels.
    static constexpr Rect PLUS{4, 4, 32, 27.5}, MINUS{4, 31.5, 32, 27.5};

    enum class Half { NONE, PLUS, MINUS };

    /// `held`: tells whether a finger is held on the screen so that taps with a second finger take power.
    explicit TouchPowerToggle(std::function<bool()> held = [] { return false; });

    /// Whether there is a switch, even if it is hidden.
    static bool live() { return bool(current_); }
    /// Whether a tap takes power now. False without a switch.
    static bool removing() { return live() && current_->takes_power(); }
    /// Whether a tap only gives power now. False without a switch.
    static bool adding() { return live() && !removing(); }
    /// Set during a tap that takes power even if the switch is on plus.
    bool forced = false;

    Half half_at(Vec2 canvas_point) const;
    /// Moves the switch. PLUS: taps give power from now on. MINUS: they take it.
    void press(Half half);
    /// Whether the minus is lit: a tap, or one with a second finger, takes power.
    bool shows_minus() const { return takes_power() || held_(); }

    void entered() override { current_ = Handle<TouchPowerToggle>(this); }
    void left() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    static inline Handle<TouchPowerToggle> current_; // the switch, if there is one

    bool takes_power() const;

    bool minus_ = false; // the player has switched to minus
    std::function<bool()> held_;
};
