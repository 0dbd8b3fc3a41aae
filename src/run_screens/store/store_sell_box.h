// The box beside a store's window into which things are dropped to sell them.
#pragma once

#include "core/rect.h"

#include <string_view>

class Canvas;

namespace StoreSellBox {
/// As high as its texts make it.
Rect rect(Vec2 at);
/// `hot`: something is held over it. `value`: what that brings; may be empty.
void draw(Canvas& canvas, Vec2 at, bool hot, std::string_view value);
}
