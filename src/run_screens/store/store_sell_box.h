// The box beside a store's window, into which the player drops items to sell them.
#pragma once

#include "core/rect.h"

#include <string_view>

class Canvas;

namespace StoreSellBox {
/// The area of the box, whose height depends on its texts. `at`: its top left.
Rect rect(Vec2 at);
/// `hot`: an item is dragged over the box. `value`: the price that the store pays for the item; may be empty.
void draw(Canvas& canvas, Vec2 at, bool hot, std::string_view value);
}
