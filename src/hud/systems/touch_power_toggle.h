// The switch of touch screens between giving and taking power. While one is in the tree it decides what a tap on a power
// bar or on an armament box does; without one a tap gives power, as a click does.
//
// It takes no clicks itself: whoever hears the fingers asks `half_at` and calls `press`.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"

#include <functional>

class TouchPowerToggle : public Widget {
  public:
    // In its own pixels.
    static constexpr Rect PLUS{4, 4, 32, 27.5}, MINUS{4, 31.5, 32, 27.5};

    enum class Half { NONE, PLUS, MINUS };

    /// `held`: a finger rests on the screen so that a second one takes power.
    explicit TouchPowerToggle(std::function<bool()> held = [] { return false; });

    // What a tap does now.
    static bool live() { return bool(current_); }
    static bool removing() { return live() && current_->takes(); }
    static bool adding() { return live() && !removing(); }
    /// The tap that is under way takes power, whatever the switch says.
    bool forced = false;

    Half half_at(Vec2 canvas_point) const;
    void press(Half half);
    bool shows_minus() const { return takes() || held_(); }

    void entered() override { current_ = Handle<TouchPowerToggle>(this); }
    void left() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    static inline Handle<TouchPowerToggle> current_;

    bool takes() const;

    bool minus_ = false;
    std::function<bool()> held_;
};
