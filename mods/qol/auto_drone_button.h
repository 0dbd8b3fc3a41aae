// AUTO, on the edge of the drone panel.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"

class ArmamentPanel;
class AutoDrones;
class ShipState;

class AutoDroneButton : public Widget {
  public:
    AutoDroneButton(AutoDrones& drones, ShipState& ship, const ArmamentPanel& panel);

    void pointer(InputEvent& event) override;
    void pointer_entered() override { hovered_ = true; }
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    AutoDrones& drones_;
    Handle<ShipState> ship_;
    Transform art_; // from the pixels of the picture
    bool hovered_ = false;
};
