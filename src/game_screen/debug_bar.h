// A row of tools for developers over the battle, and the small button that shows and hides it.
#pragma once

#include "engine/widget.h"

#include <functional>

class GameScreen;
class PlainButton;
class PlainMenu;

class DebugBar : public Widget {
  public:
    explicit DebugBar(GameScreen& screen);

    void update(double seconds) override;
    /// Also on later screens.
    void show(bool on);
    void toggle() { show(!row_->visible); }
    /// Whether a point of the canvas is for the bar.
    bool hit(Vec2 canvas_point) const;

  private:
    void add_buttons();
    PlainButton& add_button(double width, std::function<void()> act);
    void line_up();

    GameScreen& screen_;
    Widget* row_;
    PlainButton* open_;
    PlainMenu* menu_;
    PlainButton* pause_ = nullptr;
    PlainButton* view_ = nullptr;
    PlainButton* ours_ = nullptr; // these two only while one ship is shown at a time
    PlainButton* theirs_ = nullptr;
    PlainButton* shields_ = nullptr;
    PlainButton* sensors_ = nullptr;
    PlainButton* tests_ = nullptr;
};
