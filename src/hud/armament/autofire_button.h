// The button on the edge of the weapon panel that switches autofire on and off. With autofire, aimed weapons keep
// firing at their targets.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "hud/press_or_tap.h"

class WeaponControl;

class AutofireButton : public Widget {
  public:
    /// For a weapon panel in the bottom bar. `right`: the x of the button's right end, in the panel's pixels.
    AutofireButton(Handle<WeaponControl> weapons, double right);
    /// For an upright weapon panel. The button is below the panel's `frame`, and scaled to the same width.
    AutofireButton(Handle<WeaponControl> weapons, const Rect& frame);

    void pointer(InputEvent& event) override;
    void pointer_entered() override { hovered_ = true; }
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    Handle<WeaponControl> weapons_;
    Transform art_; // scales and moves the button's picture to fit this widget
    bool hovered_ = false;
    PressOrTap press_;
};
