#include "title/hangar/hangar_achievements.h"

#include "kit/hud_draw.h"
#include "kit/menu_draw.h"
#include "profile/trophies.h"

#include <algorithm>

namespace {
constexpr int TITLE_FONT = 13;
constexpr const char* TITLE = "hangar_achievements_title"; // text id
constexpr int PIECE = 10;                                  // px; the box is widened by multiples of this
constexpr int MAX_LARGE_ICONS = 3;                         // side by side; two small icons follow, one above the other
constexpr int LARGE = 64;                                  // width of a large icon in pixels
}

HangarAchievements::HangarAchievements(int ship, const Trophies& won)
    : icons(MenuDraw::ship_achievements(ship, won)) {
    int large_icons = 0;
    std::erase_if(icons, [&](const AchievementIcon& icon) {
        if (icon.dim != LARGE) return false;
        ++large_icons;
        return large_icons > MAX_LARGE_ICONS; // the box has no room for more
    });
    constexpr int TITLE_ROOM = 208; // px that the title has in a box of the usual width
    const int missing = std::max(0, varn_data().text_width(TITLE_FONT, HudDraw::txt(TITLE)) - TITLE_ROOM);
    extra_width_ = missing / PIECE * PIECE;
    // A wider box has more room around the icons: 3/10 of the extra width in each of the two steps between large icons,
    // and 2/10 at each end.
    const int margin = extra_width_ * 2 / 10;
    constexpr int LARGE_STEP = 70, TO_SMALL = 83, SMALL_STEP = 34; // px from one icon to the next
    const int step = LARGE_STEP + extra_width_ * 3 / 10, x = 21 + margin, y = 404;
    const int small_x = x + 2 * step + TO_SMALL + margin; // stays at the same distance from the box's right edge
    for (int i = 0; i < int(icons.size()); ++i) {
        const int side = icons[size_t(i)].dim;
        if (i < MAX_LARGE_ICONS)
            rects.push_back(Rect(x + step * i, y, side, side));
        else // the first small icon is below the second
            rects.push_back(Rect(small_x, i == MAX_LARGE_ICONS ? y + SMALL_STEP : y, side, side));
    }
}

void HangarAchievements::draw(Canvas& canvas, int hovered, const Trophies& won) const {
    constexpr double LEFT = 120; // width of the picture's left part
    if (const TexturePtr box = HudDraw::tex("customizeUI/box_shipach.png")) {
        const double rest = box->size.x - LEFT;
        // To widen the box, a piece of the picture is stretched and inserted between its two parts.
        const Slice parts[] = {{0, LEFT, LEFT}, {LEFT, PIECE, double(extra_width_)}, {LEFT, rest, rest}};
        MenuDraw::slices(canvas, box, {-1, 355}, parts);
    }
    HudDraw::text(canvas, TITLE_FONT, HudDraw::txt(TITLE), Vec2(124 + extra_width_ / 2, 374), MenuDraw::COL_ON,
                  Align::CENTER);
    for (int i = 0; i < int(icons.size()); ++i) {
        const bool large = i < MAX_LARGE_ICONS;
        IconOutline outline = large ? IconOutline::LARGE : IconOutline::NONE;
        if (i == hovered) outline = large ? IconOutline::LARGE_SELECTED : IconOutline::SMALL_SELECTED;
        const AchievementIcon& icon = icons[size_t(i)];
        MenuDraw::draw_achievement(canvas, icon, rects[size_t(i)].pos, outline, won.is_new(icon.id));
    }
}
