// The window with the options of mods. On the left the features that mods bring, page by page; on the right the chosen
// one: its switch, what it does, and what can be set about it. It keeps nothing itself: every click goes to `settings()`.
//
//     screen.expanded = {"speed"}; // the feature to begin with
//     screen.open();
//
// The title and the game screen have one each.
#pragma once

#include "title/options/option_list.h"

#include <set>

struct SettingItem;

class ModOptionsWindow : public OptionList {
  public:
    /// Features: the next `open` chooses the first of them that is there.
    std::set<std::string, std::less<>> expanded;

    void update(double seconds) override;
    /// The lines of both panels; see `ModOptionRows` for their names. Buttons are "close", "defaults", and "page:" and
    /// its number from 0.
    std::vector<OptionRow> rows() const override;
    const std::string& selected() const { return selected_; }
    /// What it draws on, for screens that scale it.
    Rect touch_group() const;

  private:
    void prepare() override;
    void add_page_buttons();
    int per_page() const;
    int pages() const;
    /// All that can be chosen on the left.
    std::vector<std::string> features() const;
    std::vector<std::string> page_features() const;

    void press(const std::string& item, bool back) override;
    void press_setting(const SettingItem& item, bool back);
    void turn_to(int page);
    void forget_choices();
    void slide(const std::string& name, double share) override;
    void save() override;
    bool closes(const InputEvent& key) const override;

    void draw_window(Canvas& canvas) const override;

    std::string selected_; // feature; empty when there is none
    int page_ = 0;
    size_t known_problems_ = 0; // new ones are shown first
};
