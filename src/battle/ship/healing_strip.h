// The glow that rises over what heals: crew in the medbay, and breaches that a gel closes.
#pragma once

#include "core/color.h"
#include "core/texture.h"
#include "core/vec2.h"

class Canvas;

namespace HealingStrip {
TexturePtr texture();
/// `seconds` into the loop; `corner` its top left.
void draw(Canvas& canvas, const TexturePtr& texture, double seconds, Vec2 corner, const Color& tint = WHITE);
}
