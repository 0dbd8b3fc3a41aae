// The window with the player's options: lines that step through their values, and two volumes. It keeps nothing itself:
// a click changes `game_options()`, which saves and applies at once.
//
// The title and the pause menu have one each.
#pragma once

#include "title/options/option_list.h"

class ControlsWindow;

class OptionsWindow : public OptionList {
  public:
    OptionsWindow();

    Signal<> mod_options; // are wanted
    Signal<> calibrate;   // the sizes of the HUD, on touch screens; not `in_game`
    bool in_game = false; // a battle is going on behind it

    void update(double seconds) override;
    /// By the keys of `GameOptions`, then "sound" and "music".
    std::vector<OptionRow> rows() const override;
    /// What it draws on, for screens that scale it.
    static Rect touch_group() { return {230, 140, 826, 476}; }

  private:
    void prepare() override;
    void press(const std::string& item, bool back) override;
    void slide(const std::string& name, double share) override;
    void save() override;
    void draw_window(Canvas& canvas) const override;
    void say(const char* text_id);

    ControlsWindow* controls_;
    std::string message_;
    double message_time_ = 0; // seconds left
};
