#include "auto_drone_button.h"

#include "auto_drones.h"
#include "engine/canvas.h"
#include "hud/armament/armament_panel.h"
#include "hud/tooltips/tooltip_service.h"
#include "kit/hud_draw.h"
#include "kit/varn_colors.h"
#include "ship/ship_state.h"

namespace {
constexpr std::string_view LABEL = "AUTO";
constexpr int FONT = 62;
constexpr double MARGIN = 11, HEIGHT = 24, SLICE = 17; // pixels of the picture
constexpr Vec2 BASE{-11, -10}, TRIM{7, 8};             // where it lies; empty, at its left and top
constexpr double TRIM_RIGHT = 10, UPRIGHT_HEIGHT = 30;

double label_width() { return varn_data().text_width(FONT, LABEL); }
}

AutoDroneButton::AutoDroneButton(AutoDrones& drones, ShipState& ship, const ArmamentPanel& panel)
    : drones_(drones)
    , ship_(&ship) {
    const double width = label_width();
    if (!panel.upright) {
        place({panel.size().x - MARGIN - width, HudLayout::AUTOFIRE_Y, width, HEIGHT});
        return;
    }
    const Rect frame = panel.blocks().back(); // the boxes: it hangs below them, as wide as they
    const double grown = frame.size.x / (width + 2 * MARGIN - TRIM.x - TRIM_RIGHT);
    place({frame.pos.x, frame.end().y, frame.size.x, UPRIGHT_HEIGHT * grown});
    art_ = Transform::scale({grown, grown}) * Transform::move(-BASE - TRIM);
}

void AutoDroneButton::pointer(InputEvent& event) {
    if (!ship_ || !event.is_press(MouseButton::LEFT)) return;
    drones_.set_auto(*ship_, !drones_.is_on(*ship_));
    event.handled = true;
}

void AutoDroneButton::update(double) {
    visible = AutoDrones::enabled();
    if (tooltips().over(*this, {{}, size()}))
        tooltips().request("Drone autodeploy (QoL): keep drones deployed and powered whenever possible.");
}

void AutoDroneButton::draw(Canvas& canvas) {
    if (!ship_) return;
    const double width = label_width();
    canvas.set_transform(art_);
    HudDraw::three_slice(canvas, "box_weapons_autofire_base.png", BASE, width + 2 * MARGIN, SLICE, SLICE);
    HudDraw::text(canvas, FONT, LABEL, {0, 2},
                  drones_.is_on(*ship_) ? VarnColors::YELLOW
                  : hovered_            ? WHITE
                                        : HudLayout::BUTTON_ON);
}
