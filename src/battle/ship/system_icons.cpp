#include "battle/ship/system_icons.h"

#include "battle/ship/ship_frame.h"
#include "core/numbers.h"
#include "gamedata/varn_data.h"
#include "kit/varn_colors.h"
#include "ship/system_state.h"

namespace {
constexpr double BLINK_PERIOD = 1.0; // seconds, lit in the first half

/// Whether a system's purple border is visible now. It blinks while a hacking drone sits on the system, and stays lit
/// during the drone's pulse.
bool shows_border(const SystemState& system, double time) {
    const int hack_level = system.hack_effect(); // 1 a hacking drone sits on the system, 2 its pulse is on
    const bool blink = wrapped(time, BLINK_PERIOD) < BLINK_PERIOD / 2;
    return hack_level >= 2 || (hack_level == 1 && blink);
}

void draw_centered(Canvas& canvas, const TexturePtr& texture, Vec2 center, const Color& tint) {
    if (texture) canvas.image(texture, center - Vec2(texture->size) / 2, tint);
}
}

const SystemIcons::Icon& SystemIcons::icon_of(SystemName id) {
    for (const Icon& icon : icons_)
        if (icon.id == id) return icon;
    const std::string path = "img/icons/s_" + std::string(id);
    icons_.push_back({id, varn_data().texture(path + "_overlay.png"), varn_data().texture(path + "_overlay2.png")});
    return icons_.back();
}

void SystemIcons::draw(const ShipFrame& frame) {
    for (const auto& [key, system] : frame.ship.systems) {
        if (!frame.ship.layout.room(system->room)) continue;
        const Icon& icon = icon_of(system->id);
        const Vec2 center = frame.ship.room_rect(system->room).center();
        frame.turn_upright(center);
        draw_centered(frame.canvas, icon.symbol, center, system->room_symbol_tint(frame.blink_time));
        if (shows_border(*system, frame.blink_time))
            draw_centered(frame.canvas, icon.border, center, VarnColors::PURPLE_HACK);
    }
    frame.canvas.reset_transform();
}
