// What a player does with mouse, keyboard and fingers.
#pragma once

#include "core/key.h"
#include "core/vec2.h"

#include <cstdint>

enum class MouseButton : int {
    NONE = 0,
    LEFT = 1,
    RIGHT = 2,
    MIDDLE = 3,
    WHEEL_UP = 4, // a press and a release at once
    WHEEL_DOWN = 5,
    WHEEL_LEFT = 6,
    WHEEL_RIGHT = 7,
};

enum class InputKind : uint8_t {
    MOTION, // the mouse moved
    BUTTON, // `button` went down or up
    KEY,    // `key` went down or up
    TOUCH,  // `finger` went down or up
    DRAG,   // `finger` moved
};

/// One event on its way through the stages (see `input.h`). Whoever gets it may change it for those who come later.
struct InputEvent {
    InputKind kind = InputKind::MOTION;
    bool pressed = false;
    bool repeat = false;       // KEY: the system repeats a key that is held
    bool double_click = false; // BUTTON: a second press soon after the first
    bool shift = false;
    bool ctrl = false;
    bool alt = false;
    MouseButton button = MouseButton::NONE;
    Key key = Key::NONE;
    char32_t character = 0; // KEY: what it types, whatever the layout; 0 for none
    int finger = 0;         // TOUCH, DRAG: 0 for the first
    double amount = 1;      // wheel buttons: whole notches
    Vec2 at;                // pixels of the canvas; for a widget its own, unscaled ones
    Vec2 moved;             // MOTION, DRAG: since the last one, in the same pixels

    /// Nobody else gets it.
    bool handled = false;
    /// The rest of this stage is left out, but widgets still get it.
    bool stopped = false;

    bool is_press(MouseButton which) const { return kind == InputKind::BUTTON && pressed && button == which; }
    bool is_release(MouseButton which) const { return kind == InputKind::BUTTON && !pressed && button == which; }
    bool is_press(Key which) const { return kind == InputKind::KEY && pressed && !repeat && key == which; }
    bool is_pointer() const { return kind != InputKind::KEY; }

    static InputEvent motion(Vec2 at, Vec2 moved = {});
    static InputEvent press(Vec2 at, MouseButton button = MouseButton::LEFT);
    static InputEvent release(Vec2 at, MouseButton button = MouseButton::LEFT);
    static InputEvent key_press(Key key, char32_t character = 0);
    static InputEvent key_release(Key key);
    static InputEvent touch(Vec2 at, bool pressed, int finger = 0);
    static InputEvent drag(Vec2 at, Vec2 moved, int finger = 0);
};

template <class V> void fields(V& v, InputEvent& e) {
    v("kind", e.kind);
    v("pressed", e.pressed);
    v("repeat", e.repeat);
    v("double_click", e.double_click);
    v("shift", e.shift);
    v("ctrl", e.ctrl);
    v("alt", e.alt);
    v("button", e.button);
    v.via(
        "key", [&] { return int(e.key); }, [&](int key) { e.key = Key(key); });
    v.via(
        "character", [&] { return int(e.character); }, [&](int letter) { e.character = char32_t(letter); });
    v("finger", e.finger);
    v("amount", e.amount);
    v("at", e.at);
    v("moved", e.moved);
}
