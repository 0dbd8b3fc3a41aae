// The window with the options of mods. On the left the features that mods bring, page by page; on the right the chosen
// one: its switch, what it does, and what can be set about it. It keeps nothing itself: every click goes to `settings()`.
//
//     screen.expanded = {"speed"}; // the feature to begin with
//     screen.open();
//
// The title and the game screen have one each. It lies over the whole frame and takes the pointer while it is shown.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "title/options/mod_option_rows.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

struct SettingItem;

class ModOptionsWindow : public Widget {
  public:
    ModOptionsWindow();

    Signal<> closed;
    void open();
    void close();
    /// Features: the next `open` chooses the first of them that is there.
    std::set<std::string, std::less<>> expanded;

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

    /// Acts on the button, line or slider at this point and answers its name. `back`: choices step backwards.
    std::string click(Vec2 at, bool back = false);
    /// See `OptionRow::name`; of a button "close", "defaults", or "page:" and its number from 0.
    std::string item_at(Vec2 at) const;
    const MenuButtons& buttons() const { return buttons_; }
    const std::string& selected() const { return selected_; }
    /// The lines of both panels.
    std::vector<OptionRow> rows() const;
    /// What it draws on, for screens that scale it.
    Rect touch_group() const;

  private:
    void rebuild();
    void add_page_buttons();
    int per_page() const;
    int pages() const;
    std::vector<std::string> page_groups() const;

    void press(const std::string& item, bool back);
    void press_setting(const SettingItem& item, bool back);
    void turn_to(int page);
    void forget_choices();
    void drag_to(double x);
    void let_go();
    void hover(const std::string& item);
    void use_key(Key key);
    void step_hovered(int steps);

    void draw_panels(Canvas& canvas) const;
    void draw_row(Canvas& canvas, const OptionRow& row) const;
    /// Which mods do not run, and why: the last ones.
    void draw_problems(Canvas& canvas) const;

    MenuButtons buttons_;
    std::string selected_; // feature; empty when there is none
    int page_ = 0;
    std::string hover_;
    std::string dragged_; // the setting whose slider follows the pointer
};
