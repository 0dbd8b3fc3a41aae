#include "hud/armament/autofire_button.h"

#include "hud/armament/hanging_button.h"
#include "hud/hand/weapon_control.h"
#include "hud/tooltips/tooltip_service.h"
#include "hud/tooltips/tooltip_text.h"
#include "kit/hud_draw.h"
#include "kit/menu_draw.h"
#include "ship/ship_state.h"

#include <algorithm>
#include <array>

namespace {
constexpr int FONT = 62;
constexpr double HEIGHT = 24;       // px
constexpr double MARGIN = 8;        // px left and right of the label, added up
constexpr int MAX_LABEL = 120;      // px; a longer label would run into the label of the panel
constexpr double BASE_WIDTH = 33;   // px; width of the button's picture, without the width of the label
constexpr double HOVER_LIGHT = 0.4; // how much the button turns white while the pointer is over it, 0 to 1

std::string label() { return HudDraw::txt("button_autofire"); }
double label_width() { return std::min(varn_data().text_width(FONT, label()), MAX_LABEL); }

/// Draws the picture behind the button, stretched in the middle to fit the label.
void draw_base(Canvas& canvas) {
    const TexturePtr base = HudDraw::tex("box_weapons_autofire_base.png");
    if (!base) return;
    const std::array<Slice, 3> parts{{{0, 17, 17}, {17, 1, label_width() - 3}, {18, 19, 19}}};
    MenuDraw::slices(canvas, base, HangingButton::BASE, parts);
}
}

AutofireButton::AutofireButton(Handle<WeaponControl> weapons, double right)
    : weapons_(std::move(weapons)) {
    const double width = label_width() + MARGIN;
    place({right - width, HudLayout::AUTOFIRE_Y, width, HEIGHT});
}

AutofireButton::AutofireButton(Handle<WeaponControl> weapons, const Rect& frame)
    : weapons_(std::move(weapons)) {
    const HangingButton hanging(frame, label_width() + BASE_WIDTH);
    place(hanging.place);
    art_ = hanging.art;
}

void AutofireButton::pointer(InputEvent& event) {
    if (press_.clicked(event, covers(event.at)) && weapons_) weapons_->toggle_autofire();
}

void AutofireButton::update(double) {
    if (!tooltips().over(*this, {{}, size()})) return;
    tooltips().request(
        TooltipText::simple(tooltip_button, "tooltip_autofire", {.key = "autofire", .key2 = "force_autofire"}),
        {.kind = "button", .context = {.button = "autofire"}, .source = this});
}

void AutofireButton::draw(Canvas& canvas) {
    if (!weapons_) return;
    canvas.set_transform(art_);
    draw_base(canvas);
    const Color fill = weapons_->ship.autofire ? MenuDraw::COL_SELECT : MenuDraw::COL_OFF;
    MenuDraw::text_button(canvas,
                          {.rect = {0, 0, label_width() + MARGIN, HEIGHT},
                           .label = label(),
                           .font = FONT,
                           .fill = hovered_ ? lerp(fill, WHITE, HOVER_LIGHT) : fill},
                          /*hot=*/false); // `fill` already shows whether the pointer is over the button
}
