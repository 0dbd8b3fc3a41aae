// The two arrows that pan a scene wider than the canvas, each to its end of the scene. The widget does not handle
// input: `PanPosition` calls `end_at` when a finger goes down.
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

    std::array<Rect, 2> arrows; // areas of the left and the right arrow
    double pan = 0;             // how far the scene is panned: 0 left end, 1 right end
    bool can_pan = false;       // if false, the arrows are hidden

    /// The end to which the arrow at this point pans, 0 (left) or 1 (right); empty if there is no arrow.
    std::optional<double> end_at(Vec2 canvas_point) const;

    void draw(Canvas& canvas) override;
};
