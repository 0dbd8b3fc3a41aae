#include "hud/armament/drone_box.h"

#include "core/numbers.h"
#include "engine/canvas.h"
#include "hud/hud_hooks.h"
#include "hud/tooltips/tooltip_service.h"
#include "hud/tooltips/tooltip_text.h"
#include "kit/hud_draw.h"
#include "kit/varn_colors.h"

#include <algorithm>

namespace {
constexpr int FIRST_KEY = 5; // keys 1 to 4 are for weapons
constexpr double POWER_X = 4;
constexpr Vec2 NAME{26, 3};
constexpr int NAME_FONT = 7;
constexpr Vec2 DEPLOYED{34, 10};
constexpr Vec2 STUNNED{26, 26};
constexpr int STUNNED_FONT = 61;
}

DroneBox::DroneBox(ArmamentDrag& drag, int slot)
    : ItemBox(drag, slot, 0, FIRST_KEY) {}

Color DroneBox::status_color() const {
    if (!drone) return EMPTY;
    if (drone->powered) return hacked() ? VarnColors::PURPLE_HACK : ON;
    return drone->rebuilding() ? REBUILDING : OFF;
}

void DroneBox::draw_item(Canvas& canvas) {
    const Color color = status_color();
    if (drone->rebuilding()) {
        // A coloured shade over the box shrinks until the drone is rebuilt.
        const double share_left = std::clamp(drone->destroyed_timer / Drone::REBUILD_TIME, 0.0, 1.0);
        const double height = truncated(size().y * share_left);
        const Color shade = VarnColors::colorblind() ? WHITE : Color{1, 0, 0, 1};
        canvas.fill({0, size().y - height, size().x, height}, shade.with_alpha(0.25));
    }
    draw_frame(canvas, color);
    draw_power(canvas, POWER_X, drone->required_power(), drone->bonus_power, drone->powered);
    HudDraw::text_in(canvas, {.right = size().x - 5}, NAME_FONT, drone->short_name(), NAME, color);
    if (drone->deployed) HudDraw::img(canvas, "ui_icons/icon_drones.png", DEPLOYED, color);
    if (!drone->rebuilding() && drone->powered && drone->stunned())
        HudDraw::text(canvas, STUNNED_FONT, HudDraw::txt("drone_stunned"), STUNNED, VarnColors::BLUE);
}

void DroneBox::emit_drawn_hook(Canvas& canvas) { hooks().emit(drone_box_drawn, canvas, *this, *drone); }

std::string DroneBox::tooltip(TooltipOptions& options) const {
    options.kind = "drone";
    options.context = {.drone = drone, .slot = index};
    return TooltipText::drone_box(*drone, index);
}
