// The place on a vertical weapon or drone panel that stands for the power of its system: a tap gives some, the right
// button takes some back. The panel draws what lies there.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "ship/system_name.h"

#include <functional>
#include <string>

class ShipState;

class PowerRowHit : public Widget {
  public:
    PowerRowHit(Handle<ShipState> ship, SystemName system, const Rect& row, std::function<void()> tapped,
                std::function<void()> right_pressed);

    /// A touch was held until it meant something else.
    void cancel_press() { pressed_ = false; }

    void pointer(InputEvent& event) override;
    void update(double seconds) override;

  private:
    Handle<ShipState> ship_;
    SystemName id_;
    std::function<void()> tapped_;
    std::function<void()> right_pressed_;
    bool pressed_ = false;
};
