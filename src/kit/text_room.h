// Texts that keep to their room. Other languages need up to twice the width of English: a text that is too long for its
// place gets smaller, and is cut at last. A centred one moves aside first.
#pragma once

#include "core/color.h"
#include "core/vec2.h"

#include <limits>
#include <string>
#include <string_view>

class Canvas;
enum class Align;

/// Between two x. A text that is aligned to one side ends at its point there.
struct TextRoom {
    double left = -std::numeric_limits<double>::infinity();
    double right = std::numeric_limits<double>::infinity();

    static TextRoom around(double middle, double width) { return {middle - width / 2, middle + width / 2}; }
};

class RoomyText {
  public:
    /// `at`: as for `draw_text`.
    RoomyText(int font, std::string_view text, Vec2 at, Align align, TextRoom room);

    void draw(Canvas& canvas, const Color& color) const;
    // Where it lies now.
    double left() const;
    double width() const { return width_; }

  private:
    void cut(double room);

    int font_;
    std::string text_;
    Vec2 at_;
    Align align_;
    double width_;
    double scale_ = 1;
};
