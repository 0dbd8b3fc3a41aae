// The credits roll up over a dim nebula. After a won campaign they begin with thanks to the ship and those who came all
// the way.
//
//     credits.start();                             // or with the names of the ship and its crew
//     credits.closed.connect(*this, [&] { ... });  // rolled past the end, Escape, or a finger that was held
//
// It lies over the whole frame and takes the pointer while it is shown. Fingers end it because they have no Escape. What
// does not end it shows what does.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"

#include <string>
#include <string_view>
#include <vector>

class CreditScreen : public Widget {
  public:
    CreditScreen();

    /// From the top. Without a ship nobody is thanked.
    void start(std::string ship = "", const std::vector<std::string>& crew = {});
    void skip();
    Signal<> closed;

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void input(InputEvent& event) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

    /// "Ada, Bram and Celeste", in the words of the game data.
    static std::string crew_text(const std::vector<std::string>& crew);

    double scroll = 0;  // pixels; negative moves the roll up
    double pausing = 0; // seconds that it stands still; it rolls below 0

  private:
    bool done() const;
    void on_touch(bool down);
    void advance(double seconds);
    double text_alpha() const;
    /// What the rows of names add to the roll.
    double names_height() const;
    void draw_line(Canvas& canvas, std::string_view text, int font, Vec2 at, double wrap) const;
    void draw_thanks(Canvas& canvas) const;
    void draw_names(Canvas& canvas) const;
    void draw_skip_hint(Canvas& canvas) const;

    std::string ship_;
    std::string crew_;
    std::vector<std::string> names_;
    int touches_ = 0;       // fingers that are down
    double touch_time_ = 0; // seconds since the first of them went down
    double hint_time_ = 0;  // seconds that the hint is still seen
};
