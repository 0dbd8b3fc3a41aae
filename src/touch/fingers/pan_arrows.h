// The two arrows at the sides of a scene that is wider than the canvas: the left one shows its left end, the right one
// its right end. They take no clicks themselves: whoever hears the fingers asks `end_at`.
#pragma once

#include "core/rect.h"
#include "engine/widget.h"

#include <array>
#include <optional>

class PanArrows : public Widget {
  public:
    static constexpr Vec2 SIZE{40, 112}; // px at scale 1
    static constexpr double EDGE = 6;    // px between an arrow and the edge of the canvas, at scale 1

    PanArrows() { mouse = Mouse::IGNORE; }

    std::array<Rect, 2> arrows; // the left and the right one
    double pan = 0;             // which part of the scene is shown: 0 its left end, 1 its right end
    bool can_pan = false;       // without it there are no arrows

    /// The end to which the arrow at this point leads; none beside both.
    std::optional<double> end_at(Vec2 canvas_point) const;

    void draw(Canvas& canvas) override;
};
