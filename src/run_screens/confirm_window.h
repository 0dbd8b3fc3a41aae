// A question in the middle of the screen, with one or two buttons. Its owner shows and hides it, hands it clicks and
// gives keys their meaning.
//
//     if (const auto answer = question->click(at)) {
//         question->visible = false;
//         if (*answer) give_up();
//     }
//
// Points are in the window's own pixels.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"

#include <optional>
#include <string>
#include <vector>

class ConfirmWindow : public Widget {
  public:
    explicit ConfirmWindow(std::string text_id_ = "", int min_width_ = 300);
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    /// Yes or no; none beside the buttons.
    std::optional<bool> click(Vec2 at);
    /// The one that agrees, and the other where there is one.
    std::vector<Rect> button_rects() const;
    /// The whole window.
    Rect frame() const;

    std::string text_id; // of the question
    int min_width;       // pixels
    std::string yes_id = "confirm_yes";
    std::string no_id = "confirm_no"; // empty: one button only
    bool stands_alone = false;        // fingers see it as large as they need it, not as a window around it
    Signal<bool> answered;

  private:
    int width() const;
    std::vector<std::string> lines() const;
    int text_height() const;
    void draw_plate(Canvas& canvas) const;
    void draw_button(Canvas& canvas, const Rect& rect, const std::string& id) const;
};
