// The box with the achievements of the chosen ship.
#pragma once

#include "core/rect.h"
#include "kit/achievement_icons.h"

#include <vector>

class Canvas;

struct HangarHonours {
    HangarHonours(int ship, const Trophies& won);

    void draw(Canvas& canvas, int hovered, const Trophies& won) const;

    std::vector<AchievementIcon> icons;
    std::vector<Rect> rects; // of the icons

  private:
    int wider_ = 0; // pixels, for a long title
};
