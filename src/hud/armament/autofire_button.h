// Says whether aimed weapons go on firing, on the edge of the weapon panel.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "hud/press_or_tap.h"

class WeaponControl;

class AutofireButton : public Widget {
  public:
    /// In the bottom bar: its right end lies at `right`, in the parent's pixels.
    AutofireButton(Handle<WeaponControl> weapons, double right);
    /// Under an upright panel's frame: as wide as it, its picture scaled with it.
    AutofireButton(Handle<WeaponControl> weapons, const Rect& frame);

    void pointer(InputEvent& event) override;
    void pointer_entered() override { hovered_ = true; }
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    Handle<WeaponControl> weapons_;
    Transform art_; // from the pixels of the picture, whose plate begins at (0, 0)
    bool hovered_ = false;
    PressOrTap press_;
};
