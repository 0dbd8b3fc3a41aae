#include "run_screens/run_end_layout.h"

#include <algorithm>

namespace {
constexpr int LEAST = 481; // pixels
constexpr int TILE = 10;
constexpr int ENDS = 471; // of the upper part, left and right of the tiles
constexpr int BESIDE_TITLE = 224;
constexpr int EDGES = 10, BUTTON_ENDS = 22;
constexpr int BUTTON_HEIGHT = 24;
constexpr int LEAST_GAP = 4;
constexpr int MIDDLE_X = 640, TOP = 199;
}

RunEndLayout::RunEndLayout(const std::array<int, BUTTONS>& texts, int title) {
    int row = EDGES;
    for (const int text : texts) row += text + BUTTON_ENDS;
    const int needed = std::max({LEAST, title + BESIDE_TITLE, row + LEAST_GAP * int(gaps.size())});
    middle = (needed - ENDS + TILE - 1) / TILE;
    width = ENDS + TILE * middle;
    pos = {MIDDLE_X - width / 2, TOP};

    int spare = width - row;
    int x = pos.x + 16;
    for (size_t i = 0; i < BUTTONS; ++i) {
        buttons[i] = {x, pos.y + 249, texts[i], BUTTON_HEIGHT};
        if (i == gaps.size()) break;
        const int left = int(gaps.size() - i);
        gaps[i] = (spare + left - 1) / left;
        spare -= gaps[i];
        x += texts[i] + BUTTON_ENDS + gaps[i];
    }
}
