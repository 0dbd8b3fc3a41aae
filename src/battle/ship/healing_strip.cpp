#include "battle/ship/healing_strip.h"

#include "core/numbers.h"
#include "engine/canvas.h"
#include "gamedata/varn_data.h"

namespace {
constexpr int FRAMES = 11;
constexpr double LOOP = 1.0; // seconds
constexpr Vec2 SIZE{32, 32};
}

TexturePtr HealingStrip::texture() { return varn_data().texture("img/people/healing_strip11.png"); }

void HealingStrip::draw(Canvas& canvas, const TexturePtr& texture, double seconds, Vec2 corner, const Color& tint) {
    const int frame = loop_frame_index(seconds / LOOP, FRAMES);
    canvas.region(texture, {corner, SIZE}, Rect({frame * SIZE.x, 0}, SIZE), tint);
}
