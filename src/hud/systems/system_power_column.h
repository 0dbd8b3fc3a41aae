// One system of the player's ship in the bottom bar. A press on the symbol of a main system asks for a bar more, with
// the right button for one less; the bar carries it out.
#pragma once

#include "core/handle.h"
#include "engine/signal.h"
#include "engine/widget.h"
#include "hud/systems/clone_queue_box.h"
#include "hud/warning_message.h"
#include "ship/system_name.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

class ShipState;
class SystemState;

class SystemPowerColumn : public Widget {
  public:
    static constexpr double ABOVE = 190;           // px from its top down to the anchor of its box
    static constexpr Rect SYMBOL{21, 211, 21, 21}; // the part that takes clicks of a mouse, in its own pixels

    /// One that is not `clickable` lets the pointer through. `anchor`: of its box, in the parent's pixels.
    SystemPowerColumn(Handle<ShipState> ship, SystemName system, bool clickable, Vec2 anchor);

    SystemName system_id() const { return id_; }
    Vec2 anchor() const { return position + Vec2(0, ABOVE); }

    bool explains = true; // not while a warning stands where its tooltip would lie
    Signal<> increase_requested;
    Signal<> decrease_requested;

    /// Says that the system must be upgraded before it takes more power.
    void warn_needs_upgrade() { warning_.start(); }
    /// A touch was held until it meant something else.
    void cancel_press() { pressed_ = false; }

    // In its own pixels.
    /// Bars and symbol, for a finger.
    Rect hit_rect() const;
    Rect tooltip_rect() const;

    bool covers(Vec2 at) const override;
    void pointer(InputEvent& event) override;
    void pointer_entered() override;
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    const SystemState* system() const;
    void touch(InputEvent& event);

    Handle<ShipState> ship_;
    SystemName id_;
    bool clickable_;
    WarningMessage warning_{.text_id = "warning_needs_upgrade"};
    std::unique_ptr<CloneQueueBox> clone_queue_; // of the clone bay
    double time_ = 0;                            // seconds
    std::optional<double> top_;                  // of all that the last drawing put above the symbol
    bool hovered_ = false;                       // the symbol
    bool pressed_ = false;                       // by a finger that is still down
};
