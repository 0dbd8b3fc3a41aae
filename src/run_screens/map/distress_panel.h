// What a ship without fuel can do on the star map: wait, and call for help. The panel grows with its words.
#pragma once

#include "core/rect.h"

#include <string>

class Canvas;

struct DistressPanel {
    enum class Button { NONE, WAIT, DISTRESS };
    struct State {
        bool can_wait = true;
        bool calling = false; // for help
        bool light = false;   // the red one, while the ship calls
        Button hot = Button::NONE;
    };

    static DistressPanel of_words();
    Button button_at(Vec2 at) const;
    void draw(Canvas& canvas, const State& state) const;

    // On the frame, in pixels.
    Rect wait;
    Rect distress;
    Vec2 label_at; // the middle of its top
    std::string label;
    double left = 0;  // of the whole panel
    double joint = 0; // between the wait button and the label
    double gap = 0;   // between the label and the distress button
};
