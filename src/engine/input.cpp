#include "engine/input.h"

#include "engine/drawing_order.h"
#include "engine/sub_view.h"
#include "engine/tree.h"

namespace {
bool is_wheel(MouseButton button) { return button >= MouseButton::WHEEL_UP; }

/// The first finger works the left button, too.
InputEvent as_mouse(const InputEvent& touch) {
    InputEvent mouse = touch;
    mouse.kind = touch.kind == InputKind::TOUCH ? InputKind::BUTTON : InputKind::MOTION;
    mouse.button = touch.kind == InputKind::TOUCH ? MouseButton::LEFT : MouseButton::NONE;
    return mouse;
}

Widget* topmost(const std::vector<PlacedNode>& nodes, Vec2 at) {
    for (auto placed = nodes.rbegin(); placed != nodes.rend(); ++placed) {
        Widget* widget = placed->node->as_widget();
        if (!widget) continue;
        const Vec2 own = placed->to_canvas.inverse() * at;
        SubView* view = widget->as_view();
        if (view && view->covers(own))
            if (Widget* inside = topmost(drawing_order(*view), own)) return inside;
        if (widget->mouse != Mouse::IGNORE && widget->covers(own)) return widget;
    }
    return nullptr;
}

Widget* living(const std::weak_ptr<Node>& node) {
    const auto found = node.lock();
    return found && found->tree() ? found->as_widget() : nullptr;
}

Widget* parent_widget(const Widget& widget) {
    for (Node* up = widget.parent(); up; up = up->parent())
        if (Widget* found = up->as_widget()) return found;
    return nullptr;
}
}

Input::Input(Tree& tree)
    : tree_(tree) {}

bool Input::push(InputEvent event) {
    const InputEvent as_sent = event;
    bool handled = deliver(event);
    if (as_sent.finger == 0 && (as_sent.kind == InputKind::TOUCH || as_sent.kind == InputKind::DRAG)) {
        InputEvent mouse = as_mouse(as_sent);
        handled = deliver(mouse) || handled;
    }
    return handled;
}

bool Input::deliver(InputEvent& event) {
    note_held(event);
    event.shift = event.shift || held(Key::SHIFT);
    event.ctrl = event.ctrl || held(Key::CTRL);
    event.alt = event.alt || held(Key::ALT);
    raw.emit(event);
    if (!event.handled) to_nodes(event, &Node::input);
    if (event.handled && buttons_.empty()) pressed_.reset();
    if (event.handled) return true;
    if (event.kind == InputKind::MOTION || event.kind == InputKind::BUTTON) to_widgets(event);
    if (event.kind == InputKind::KEY) to_nodes(event, &Node::unhandled_key);
    return event.handled;
}

void Input::note_held(const InputEvent& event) {
    if (event.kind == InputKind::KEY) {
        if (event.pressed)
            keys_.insert(event.key);
        else
            keys_.erase(event.key);
        return;
    }
    if (event.kind == InputKind::MOTION || event.kind == InputKind::BUTTON) pointer_ = event.at;
    if (event.kind != InputKind::BUTTON || is_wheel(event.button)) return;
    if (event.pressed) {
        // No hand presses a button that is down: this is a click injected while its handler runs, meant for its place.
        if (!buttons_.insert(event.button).second) pressed_.reset();
    } else
        buttons_.erase(event.button);
}

void Input::to_nodes(InputEvent& event, void (Node::*call)(InputEvent&)) {
    event.stopped = false;
    const std::vector<Node*> nodes = tree_.nodes();
    for (auto node = nodes.rbegin(); node != nodes.rend() && !event.handled && !event.stopped; ++node)
        if ((*node)->tree() == &tree_) ((*node)->*call)(event);
}

void Input::to_widgets(InputEvent& event) {
    Widget* target = living(pressed_);
    if (!target) target = widget_at(event.at);
    if (event.kind == InputKind::MOTION && !living(pressed_)) hover(target);
    const bool press = event.kind == InputKind::BUTTON && event.pressed && !is_wheel(event.button);
    if (press && target) pressed_ = target->weak_from_this();
    if (buttons_.empty()) pressed_.reset();

    while (target && !event.handled) {
        const auto alive = target->shared_from_this();
        Widget* next = parent_widget(*target);
        const auto next_alive = next ? next->weak_from_this() : std::weak_ptr<Node>();
        if (target->mouse != Mouse::IGNORE && target->tree()) {
            InputEvent own = event;
            const Transform from_canvas = target->canvas_transform().inverse();
            own.at = from_canvas * event.at;
            own.moved = from_canvas * event.moved - from_canvas.origin;
            target->pointer(own);
            event.handled = own.handled || target->mouse == Mouse::TAKE;
        }
        target = living(next_alive);
    }
}

void Input::hover(Widget* widget) {
    Widget* before = living(hovered_);
    if (before == widget) return;
    hovered_ = widget ? widget->weak_from_this() : std::weak_ptr<Node>();
    if (before) before->pointer_left();
    if (Widget* now = living(hovered_)) now->pointer_entered();
}

bool Input::held(MouseButton button) const { return buttons_.contains(button); }

bool Input::held(Key key) const { return keys_.contains(key); }

Widget* Input::under_pointer() const { return widget_at(pointer_); }

Widget* Input::widget_at(Vec2 canvas_point) const { return topmost(drawing_order(tree_.root()), canvas_point); }
