#include "battle/ship/healing_strip.h"

#include "core/numbers.h"
#include "gamedata/varn_data.h"
#include "kit/anim_painter.h"

namespace {
constexpr int FRAMES = 11;
constexpr double LOOP = 1.0; // seconds
}

TexturePtr HealingStrip::texture() { return varn_data().texture("img/people/healing_strip11.png"); }

void HealingStrip::draw(Canvas& canvas, const TexturePtr& texture, double seconds, Vec2 corner, const Color& tint) {
    draw_strip_frame(canvas, texture, loop_frame_index(seconds / LOOP, FRAMES), FRAMES, corner, tint);
}
