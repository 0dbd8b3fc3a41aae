#include "run_screens/ship/equipment_card.h"

#include "hud/weapon_icon.h"
#include "kit/hud_draw.h"
#include "kit/menu_draw.h"
#include "run/goods/equipment_box.h"

namespace {
/// Draws what lies on the card: the name, and the icon of a weapon or drone.
void draw_item(Canvas& canvas, const EquipmentItem& item, Vec2 at) {
    if (item.kind == "augment")
        return EquipmentCard::draw_augment_label(canvas, varn_data().blueprint_title(item.name, item.kind), at);
    EquipmentCard::draw_icon(canvas, item, at);
    EquipmentCard::draw_label(canvas, varn_data().blueprint_short(item.name, item.kind), at);
}
}

std::string EquipmentCard::picture(std::string_view type, std::string_view state) {
    return "upgradeUI/Equipment/box_" + std::string(type) + "_" + std::string(state) + ".png";
}

void EquipmentCard::draw(Canvas& canvas, const EquipmentItem& item, Vec2 at, std::string_view picture,
                         const Color& overlay) {
    MenuDraw::img(canvas, picture, at);
    if (!item.empty()) draw_item(canvas, item, at);
    if (overlay.a > 0) MenuDraw::img(canvas, "upgradeUI/Equipment/box_overlay_red.png", at, overlay);
}

void EquipmentCard::draw_icon(Canvas& canvas, const EquipmentItem& item, Vec2 at) {
    if (item.kind == "weapon") WeaponIcon::draw_weapon(canvas, item.name, at + WEAPON_ICON);
    if (item.kind == "drone") WeaponIcon::draw_drone(canvas, item.name, at + DRONE_ICON);
}

void EquipmentCard::draw_label(Canvas& canvas, std::string_view text, Vec2 at, double alpha) {
    constexpr int FONT = 6;
    constexpr double LEFT_MARGIN = 16, RIGHT_MARGIN = 3;
    constexpr Vec2 TOP_MIDDLE{60, 58};
    HudDraw::text_in(canvas, {at.x + LEFT_MARGIN, at.x + SIZE.x - RIGHT_MARGIN}, FONT, text, at + TOP_MIDDLE,
                     WHITE.with_alpha(alpha), Align::CENTER);
}

void EquipmentCard::draw_augment_label(Canvas& canvas, std::string_view title, Vec2 at) {
    constexpr int FONT = 13;
    constexpr double CLASP = 18; // width of the clasp at each end of the card
    constexpr Vec2 TOP_MIDDLE{117, 14};
    HudDraw::text_in(canvas, {at.x + CLASP, at.x + AUGMENT_SIZE.x - CLASP}, FONT, title, at + TOP_MIDDLE, WHITE,
                     Align::CENTER);
}
