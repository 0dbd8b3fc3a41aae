// A button that hangs under the frame of an upright panel: as wide as it, its picture scaled with it.
#pragma once

#include "core/rect.h"
#include "core/transform.h"

struct HangingButton {
    // Pixels of the picture "box_weapons_autofire_base.png", whose plate begins at (0, 0).
    static constexpr Vec2 BASE{-11, -10};
    static constexpr Vec2 TRIM{7, 8}; // empty, at the left and the top
    static constexpr double TRIM_RIGHT = 10;
    static constexpr double HEIGHT = 30;

    /// The width of a picture that is not scaled.
    static double plain_width(const Rect& frame) { return frame.size.x + TRIM.x + TRIM_RIGHT; }

    /// `width`: of the whole picture.
    HangingButton(const Rect& frame, double width) {
        const double grown = frame.size.x / (width - TRIM.x - TRIM_RIGHT);
        place = {frame.pos.x, frame.end().y, frame.size.x, HEIGHT * grown};
        art = Transform::scale({grown, grown}) * Transform::move(-BASE - TRIM);
    }

    Rect place;    // in the panel's pixels
    Transform art; // from those of the picture
};
