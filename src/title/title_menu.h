// The title's menu: what can be started. A door that the program does not have is not offered.
#pragma once

#include "engine/widget.h"
#include "kit/menu_draw.h"

#include <memory>
#include <string>

class TitleState;

class TitleMenu : public Widget {
  public:
    explicit TitleMenu(std::shared_ptr<TitleState> title);

    /// The way back into a saved campaign comes and goes.
    void refresh();
    const MenuButtons& buttons() const { return buttons_; }

    void update(double seconds) override { time_ += seconds; }
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

  private:
    void choose(const std::string& name);
    void start(const std::string& name);
    void draw_version(Canvas& canvas) const;

    std::shared_ptr<TitleState> title_;
    MenuButtons buttons_; // by where they lead
    std::string chosen_;  // by the pointer or the keyboard
    std::string pressed_; // by a finger that is still down
    double time_ = 0;     // seconds
    double about_y_ = 0;  // of the line about the chosen one
};
