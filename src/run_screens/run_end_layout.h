// Where the pieces of the box at the end of a run lie on the frame: a title, a button for the statistics, and a row of
// buttons that leave the run.
#pragma once

#include "core/rect.h"

#include <array>
#include <cstddef>

struct RunEndLayout {
    /// From left to right.
    enum Leaving : size_t { RESTART, HANGAR, MAIN_MENU, QUIT, LEAVING };

    /// Widths of the texts. The box grows until whole tiles of its art hold them.
    RunEndLayout(const std::array<int, LEAVING>& leaving, int stats, int title);

    int width;
    Vec2i pos;  // top left
    int middle; // tiles in the middle of the upper part
    Recti stats_button;
    std::array<Recti, LEAVING> leaving_buttons;
    std::array<int, LEAVING - 1> gaps; // between them, beyond the art's own
};
