// A button in the program's own font.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/plain_style.h"

#include <string>
#include <utility>

class PlainButton : public Widget {
  public:
    explicit PlainButton(std::string label_)
        : label(std::move(label_)) {}

    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void pointer_entered() override { hot_ = true; }
    void pointer_left() override { hot_ = false; }

    std::string label;
    double text_px = PlainStyle::TEXT_PX; // smaller on low buttons
    bool enabled = true;
    bool chosen = false; // one of several, and the one that counts
    Signal<> clicked;    // pressed and let go over it

  private:
    bool hot_ = false;
};
