// The window with the player's options: lines that step through their values, and two volumes. It keeps nothing itself:
// a click changes `game_options()`, which saves and applies at once.
//
// The title and the pause menu have one each. It lies over the whole frame and takes the pointer while it is shown.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"

#include <string>
#include <string_view>
#include <vector>

class OptionsWindow : public Widget {
  public:
    OptionsWindow();

    Signal<> closed;
    Signal<> mod_options; // are wanted
    Signal<> calibrate;   // the sizes of the HUD, on touch screens; not `in_game`
    bool in_game = false; // a battle is going on behind it
    void open();
    void close();

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

    /// A left click. Answers the button, line or slider that it met, else nothing.
    std::string click(Vec2 at);
    std::string item_at(Vec2 at) const;
    const MenuButtons& buttons() const { return buttons_; }
    /// Of the line for an option, by its key; empty for one that is not shown.
    static Rect line_rect(std::string_view key);
    /// "sound" or "music".
    static Rect slider_box(std::string_view name);
    /// What it draws on, for screens that scale it.
    static Rect touch_group() { return {230, 140, 826, 476}; }

  private:
    void label_buttons();
    void press(const std::string& item);
    void say(std::string_view text);
    void use_key(Key key);
    void hover(const std::string& item);
    void drag_to(double x);
    void let_go();
    void draw_titles(Canvas& canvas) const;
    void draw_lines(Canvas& canvas) const;
    void draw_sliders(Canvas& canvas) const;

    MenuButtons buttons_;
    std::string hover_;
    std::string dragged_; // the slider that follows the pointer
    std::string message_;
    double message_time_ = 0; // seconds left
};
