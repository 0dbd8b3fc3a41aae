// The achievements in the records: those for all ships, in three rows, and the first of one ship.
#pragma once

#include "kit/achievement_icons.h"

#include <vector>

class Canvas;
class Trophies;

struct RecordHonours {
    static RecordHonours general(const Trophies& won);
    static RecordHonours of_ship(int ship, const Trophies& won);

    void draw(Canvas& canvas, int hovered, const Trophies& won) const;
    static void draw_headings(Canvas& canvas);

    std::vector<AchievementIcon> icons = {};
    std::vector<Rect> places = {}; // of the icons
};
