#include "engine/widget.h"

void Widget::set_size(Vec2 size) {
    if (size == size_) return;
    size_ = size;
    resized();
    Node::refit();
}

void Widget::fill_parent() {
    fills_parent_ = true;
    refit();
}

void Widget::refit() {
    if (!fills_parent_ || !parent()) return Node::refit();
    const Widget* around = parent()->as_widget();
    const Vec2 room = around ? around->size() : view_size();
    if (room == size_) return Node::refit();
    set_size(room);
}

Transform Widget::transform() const {
    return Transform::make(position + pivot, rotation, scale) * Transform::move(-pivot);
}

bool Widget::covers(Vec2 at) const { return Rect({}, size_).contains(at); }
