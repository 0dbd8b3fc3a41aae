#include "hud/armament/armament_drag.h"

#include "kit/input_mode.h"

void ArmamentBox::pointer(InputEvent& event) {
    if (drag_.input(*this, event, canvas_transform() * event.at)) event.handled = true;
}

bool ArmamentDrag::input(const ArmamentBox& box, const InputEvent& event, Vec2 at) {
    if (event.is_press(MouseButton::RIGHT)) {
        if (box.has_item()) depower_(box.index);
        return true;
    }
    if (event.is_press(MouseButton::LEFT)) {
        press(box, at);
        return true;
    }
    if (event.is_release(MouseButton::LEFT)) {
        release();
        return true;
    }
    if (event.kind != InputKind::MOTION || slot_ < 0) return false;
    move(at);
    return true;
}

void ArmamentDrag::press(const ArmamentBox& box, Vec2 at) {
    if (!box.has_item()) return;
    slot_ = box.index;
    press_ = at;
    dragging_ = false;
}

void ArmamentDrag::move(Vec2 at) {
    const double drag_start = by_touch() ? TAP_ROLL : DRAG_DIST; // a finger moves a little even while it taps
    if (distance(press_, at) >= drag_start) dragging_ = true;
    ArmamentBox* source = box(slot_);
    if (!source || !source->has_item()) return cancel(); // the item was lost while it was dragged
    if (!dragging_) return;
    ArmamentBox* target = box_at(at);
    if (target && target != source && target->has_item()) {
        swap_(slot_, target->index);
        // The dragged item is in the target's box now. Move the start of the drag too, to keep it below the pointer.
        press_ += target->canvas_transform().origin - source->canvas_transform().origin;
        source->dragged = false;
        source->drag_offset = {};
        slot_ = target->index;
        source = target;
    }
    const Transform to_box = source->canvas_transform().inverse();
    source->dragged = true;
    source->drag_offset = to_box * at - to_box * press_;
}

void ArmamentDrag::release() {
    const int slot = slot_;
    const bool clicked = slot >= 0 && !dragging_;
    cancel();
    if (clicked) click_(slot);
}

void ArmamentDrag::cancel() {
    if (ArmamentBox* dropped = box(slot_)) {
        dropped->dragged = false;
        dropped->drag_offset = {};
    }
    slot_ = -1;
    dragging_ = false;
}

ArmamentBox* ArmamentDrag::box(int slot) const {
    return slot >= 0 && size_t(slot) < boxes.size() ? boxes[size_t(slot)].get() : nullptr;
}

ArmamentBox* ArmamentDrag::box_at(Vec2 at) const {
    for (const Handle<ArmamentBox>& box : boxes)
        if (box && box->covers(box->canvas_transform().inverse() * at)) return box.get();
    return nullptr;
}
