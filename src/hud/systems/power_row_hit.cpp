#include "hud/systems/power_row_hit.h"

#include "hud/systems/system_tooltip.h"
#include "ship/ship_state.h"

#include <utility>

PowerRowHit::PowerRowHit(Handle<ShipState> ship, SystemName system, const Rect& row, std::function<void()> tapped,
                         std::function<void()> right_pressed)
    : ship_(std::move(ship))
    , id_(system)
    , tapped_(std::move(tapped))
    , right_pressed_(std::move(right_pressed)) {
    place(row);
}

void PowerRowHit::pointer(InputEvent& event) {
    if (event.is_press(MouseButton::RIGHT)) {
        event.handled = true;
        return right_pressed_();
    }
    if (event.kind != InputKind::BUTTON || event.button != MouseButton::LEFT) return;
    event.handled = true;
    const bool was_pressed = pressed_;
    pressed_ = event.pressed;
    const bool released = was_pressed && !event.pressed;
    if (released && covers(event.at)) tapped_();
}

void PowerRowHit::update(double) { offer_system_tooltip(*this, {{}, size()}, ship_, id_); }
