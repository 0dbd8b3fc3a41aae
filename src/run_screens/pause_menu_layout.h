// Where the pieces of the pause menu lie on the frame: a column of buttons, and beside it boxes that say what is played.
#pragma once

#include "core/vec2.h"

struct PauseMenuLayout {
    static constexpr int LEAST_BOX = 145, LEAST_MENU = 162; // pixels

    /// Pixels that each part needs for its texts. The boxes grow until whole tiles of their art fill them.
    explicit PauseMenuLayout(int difficulty = LEAST_BOX, int content = LEAST_BOX, int column = LEAST_MENU);
    int achievements_width() const;

    int menu_width;
    int difficulty_width;
    int content_width;
    int extra;   // pixels by which the box of achievements is wider than its art
    Vec2 menu;   // top left of the column
    Vec2 status; // top left of the boxes
};
