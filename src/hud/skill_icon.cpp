#include "hud/skill_icon.h"

#include "core/format.h"
#include "engine/canvas.h"
#include "kit/hud_draw.h"
#include "kit/varn_colors.h"
#include "profile/game_options.h"
#include "ship/crew/crew_member.h"

#include <cmath>

namespace {
constexpr Vec2 SIZE{26, 26};
}

Color skill_gold() { return game_options().colorblind ? Color::bytes(0, 147, 224) : VarnColors::YELLOW; }

void draw_skill_icon(Canvas& canvas, Skill skill, double ratio, Vec2 at) {
    const Color color = ratio < 0.5 ? WHITE : ratio < 1 ? VarnColors::GREEN : skill_gold();
    canvas.image(HudDraw::tex(formatted("people/skill_%s_white.png", skill_name(skill))),
                 {Vec2(std::floor(at.x), std::floor(at.y)), SIZE}, color);
}
