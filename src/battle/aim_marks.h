// What the player has aimed at a ship: crosses and beam lines of weapons, and marks where a teleport, a hack or a mind
// control will go. All in pixels of ship space.
#pragma once

#include "core/hooks.h"
#include "core/texture.h"
#include "core/vec2.h"

#include <optional>
#include <string>

class Canvas;
class ShipState;

struct AimMark {
    struct Line {
        Vec2 from;
        Vec2 to;
    };

    int room = -1;
    std::string label;         // for want of a picture: the weapon's number
    int slot = 0;              // of the weapon, from 0
    bool autofire = false;     // shown in yellow
    std::optional<Vec2> point; // none: the middle of the room
    int radius = 0;            // px within which the shots fall, 0 for none
    std::optional<Line> beam;
};

struct TargetMark {
    int room = -1;
    std::string image; // a picture in "img/misc/"
};

/// Asked before the line of an aimed beam is drawn; true when it is drawn already. The canvas has its origin at the
/// line's start and its x axis along the line. The arguments: canvas, picture, length in pixels, reversed, autofire.
inline constexpr Filter<bool, Canvas&, const TexturePtr&, int, bool, bool> beam_line_draw{"beam_line_draw"};

namespace AimArt {
void draw_mark(Canvas& canvas, const ShipState& ship, const AimMark& mark);
void draw_mark(Canvas& canvas, const ShipState& ship, const TargetMark& mark);

TexturePtr crosshair_texture(int slot, bool autofire);
/// `reversed`: it is drawn from its end back to its start.
void draw_beam_aim(Canvas& canvas, Vec2 from, Vec2 to, bool autofire, bool reversed = false);
}
