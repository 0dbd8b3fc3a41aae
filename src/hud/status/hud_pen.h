// Draws the pieces of a status column, as they stand or mirrored about the column's width. Texts stay readable.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "gamedata/varn_data.h"

#include <string_view>

class Canvas;

class HudPen {
  public:
    HudPen(Canvas& canvas, double width, bool mirrored)
        : canvas_(canvas)
        , width_(width)
        , mirrored_(mirrored) {}

    Canvas& canvas() { return canvas_; }
    /// Texts get a faint dark rim, for those that may stand before a planet.
    bool rims = false;
    /// Where a rectangle really lies.
    Rect place(const Rect& rect) const;

    void text(int font, std::string_view text, Vec2 at, const Color& color, Align align = Align::LEFT);
    void fill(const Rect& rect, const Color& color);
    /// Names are below "img/".
    void img(std::string_view name, Vec2 at, const Color& color = WHITE);
    /// The part `from` of the picture, stretched over `to`.
    void region(std::string_view name, const Rect& to, const Rect& from, const Color& color = WHITE);

  private:
    Canvas& canvas_;
    double width_;
    bool mirrored_;
};
