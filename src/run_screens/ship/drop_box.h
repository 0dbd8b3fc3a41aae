// The box beside a window into which things are dropped, or that says what has no room: a title, some lines, a dark
// field for things to lie in, and more lines.
//
//     const DropBox box{.title = HudDraw::txt("overcapacity_item_title"),
//                       .above = DropBox::text_lines("overcapacity_item_text1"),
//                       .body_h = 100};
//     draw_item(canvas, box.draw(canvas, at, hot).pos + Vec2(80, 12));
#pragma once

#include "core/rect.h"

#include <string>
#include <string_view>
#include <vector>

class Canvas;

struct DropBox {
    static constexpr double TEXT_W = 220;

    std::string title; // of one or more lines
    std::vector<std::string> above;
    double body_h = 0; // px
    std::vector<std::string> below;

    double height() const;
    /// The dark field of a box whose top left is `at`.
    Rect body(Vec2 at) const;
    /// Answers the dark field. `hot`: something is held over the box.
    Rect draw(Canvas& canvas, Vec2 at, bool hot = false) const;

    /// The text of an id as such lines.
    static std::vector<std::string> text_lines(std::string_view id);

  private:
    double body_top() const;
};
