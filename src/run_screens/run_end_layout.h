// Where the pieces of the box at the end of a run lie on the frame: a title, and below it a row of buttons.
#pragma once

#include "core/rect.h"

#include <array>
#include <cstddef>

struct RunEndLayout {
    /// From left to right.
    enum Button : size_t { RESTART, HANGAR, STATS, MAIN_MENU, QUIT, BUTTONS };

    /// Widths of the texts. The box grows until whole tiles of its art hold them.
    RunEndLayout(const std::array<int, BUTTONS>& texts, int title);

    int width;
    Vec2i pos;  // top left
    int middle; // tiles in the middle of the upper part
    std::array<Recti, BUTTONS> buttons;
    std::array<int, BUTTONS - 1> gaps; // between them, beyond the art's own
};
