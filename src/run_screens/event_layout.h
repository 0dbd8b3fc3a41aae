// Where the dialog of an event has its parts. The window grows with what is in it: down first, then up.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "hud/resource_box.h"

#include <string>
#include <vector>

class RunState;

struct EventLayout {
    static constexpr int FONT = 12;
    static constexpr double LINE = 20;    // px from line to line
    static constexpr Vec2 TEXT{352, 170}; // top left of the event's text, where there is room
    static constexpr Rect LEAST{334, 147, 602, 200};

    struct Choice {
        std::vector<std::string> lines;
        double text_y = 0; // of the first line
        Rect hit;
        bool enabled = false;
        Color color;
        ResourceBox preview; // of what it leads to
        Vec2 preview_at;
    };

    /// Of the dialog that a run shows. On touch screens choices are large enough for fingers.
    static EventLayout of(const RunState& run);

    Rect frame = LEAST;
    std::vector<std::string> text;
    Vec2 text_at = TEXT;
    ResourceBox outcome;
    Vec2 outcome_at;
    std::vector<Choice> choices; // in the order of `RunState::dialog_choices`
};
