// The title's menu: what can be started. A door that the program does not have is not offered.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"

#include <string>
#include <vector>

class ConfirmWindow;
class OptionsWindow;

class TitleMenu : public Widget {
  public:
    Signal<> campaign_wanted; // a new one
    Signal<> records_wanted;

    /// Also after a change of what there is to start.
    void lay_out();
    const MenuButtons& buttons() const { return buttons_; }

    void entered() override;
    void update(double seconds) override { time_ += seconds; }
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

  private:
    void choose(const std::string& name);
    void choose_next(int step);
    void start(const std::string& name);
    void want_campaign();
    void answer(bool give_up);
    void draw_version(Canvas& canvas) const;

    MenuButtons buttons_;               // by where they lead
    std::string chosen_;                // by the pointer or the keyboard
    std::string message_;               // in place of what the chosen button does
    ConfirmWindow* question_ = nullptr; // before a new campaign takes the place of a saved one
    OptionsWindow* options_ = nullptr;
    double time_ = 0;    // seconds
    double about_y_ = 0; // of the line about the chosen one
};
