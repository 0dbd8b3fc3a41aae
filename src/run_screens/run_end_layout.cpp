#include "run_screens/run_end_layout.h"

#include <algorithm>

namespace {
constexpr int LEAST = 481; // pixels
constexpr int TILE = 10;
constexpr int ENDS = 471; // of the upper part, left and right of the tiles
constexpr int BESIDE_STATS = 405, BESIDE_TITLE = 224;
constexpr int EDGES = 10, BUTTON_ENDS = 22;
constexpr int BUTTON_HEIGHT = 24;
constexpr int MIDDLE_X = 640, TOP = 199;
}

RunEndLayout::RunEndLayout(const std::array<int, LEAVING>& leaving, int stats, int title) {
    int row = EDGES;
    for (const int button : leaving) row += button + BUTTON_ENDS;
    const int needed = std::max({LEAST, stats + BESIDE_STATS, title + BESIDE_TITLE, row});
    middle = (needed - ENDS + TILE - 1) / TILE;
    width = ENDS + TILE * middle;
    pos = {MIDDLE_X - width / 2, TOP};

    const int spare = width - row;
    gaps[0] = (spare + 1) / 3;
    gaps[1] = (spare - gaps[0] + 1) / 2;
    gaps[2] = spare - gaps[0] - gaps[1];

    stats_button = {pos.x + 202, pos.y + 247, width - BESIDE_STATS, BUTTON_HEIGHT};
    int x = pos.x + 16;
    for (size_t i = 0; i < LEAVING; ++i) {
        leaving_buttons[i] = {x, pos.y + 283, leaving[i], BUTTON_HEIGHT};
        if (i < gaps.size()) x += leaving[i] + BUTTON_ENDS + gaps[i];
    }
}
