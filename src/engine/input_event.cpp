#include "engine/input_event.h"

namespace {
InputEvent event_at(InputKind kind, Vec2 at) {
    InputEvent event;
    event.kind = kind;
    event.at = at;
    return event;
}
InputEvent button_event(Vec2 at, MouseButton button, bool pressed) {
    InputEvent event = event_at(InputKind::BUTTON, at);
    event.button = button;
    event.pressed = pressed;
    return event;
}
InputEvent key_event(Key key, bool pressed) {
    InputEvent event = event_at(InputKind::KEY, {});
    event.key = key;
    event.pressed = pressed;
    return event;
}
}

InputEvent InputEvent::motion(Vec2 at, Vec2 moved) {
    InputEvent event = event_at(InputKind::MOTION, at);
    event.moved = moved;
    return event;
}

InputEvent InputEvent::press(Vec2 at, MouseButton button) { return button_event(at, button, true); }

InputEvent InputEvent::release(Vec2 at, MouseButton button) { return button_event(at, button, false); }

InputEvent InputEvent::key_press(Key key, char32_t character) {
    InputEvent event = key_event(key, true);
    event.character = character;
    return event;
}

InputEvent InputEvent::key_release(Key key) { return key_event(key, false); }

InputEvent InputEvent::touch(Vec2 at, bool pressed, int finger) {
    InputEvent event = event_at(InputKind::TOUCH, at);
    event.pressed = pressed;
    event.finger = finger;
    return event;
}

InputEvent InputEvent::drag(Vec2 at, Vec2 moved, int finger) {
    InputEvent event = event_at(InputKind::DRAG, at);
    event.moved = moved;
    event.finger = finger;
    return event;
}
