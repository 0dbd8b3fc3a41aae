// AUTO, on the edge of the drone panel.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "hud/press_or_tap.h"

class ArmamentPanel;
class AutoDrones;
class Qol;
class ShipState;

class AutoDroneButton : public Widget {
  public:
    AutoDroneButton(const Qol& qol, AutoDrones& drones, ShipState& ship, ArmamentPanel& panel);

    void pointer(InputEvent& event) override;
    void pointer_entered() override { hovered_ = true; }
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    /// On the panel, for as long as it is there.
    void take_room();

    const Qol& qol_;
    AutoDrones& drones_;
    ArmamentPanel& panel_; // around the button
    Handle<ShipState> ship_;
    double width_;  // px of the picture
    Transform art_; // from them
    bool hovered_ = false;
    PressOrTap press_;
};
