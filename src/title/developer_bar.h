// A row of buttons for developers at the top of the screen, and the small one that shows and hides it. Whether it is
// shown holds for the title and for games alike.
#pragma once

#include "engine/widget.h"

#include <functional>
#include <string>

class PlainButton;

class DeveloperBar : public Widget {
  public:
    static constexpr Rect OPEN{1226, 2, 50, 18}; // the small button

    DeveloperBar();

    /// Behind the others.
    PlainButton& add_button(double width, std::string label, std::function<void()> act);
    void show(bool on);
    void toggle() { show(!row_->visible); }
    /// The small button's usual place is `OPEN`.
    void put_opener(Vec2 corner);
    void update(double seconds) override;
    /// Whether a point of the canvas is for the bar.
    virtual bool hit(Vec2 canvas_point) const;
    /// Where the small button is, on the canvas.
    Rect opener() const;

  private:
    Widget* row_;
    PlainButton* open_;
};
