// The profiles of the players who share this computer. On the menu it is one button in the corner, which says whose
// profile counts; the button opens a panel where another one can be chosen, unlocked or deleted.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"

#include <string>
#include <vector>

class ConfirmWindow;

class ProfileView : public Widget {
  public:
    ProfileView();

    /// Another profile counts from now on, or its run is gone.
    Signal<> changed;

    /// As if the player had pressed it: "corner", "close", or "select:", "unlock:" or "delete:" with a slot from 0.
    void activate(const std::string& name);
    bool is_open() const { return open_; }
    const MenuButtons& buttons() const { return buttons_; }
    /// What the panel draws on, for screens that scale it; empty while it is closed.
    Rect touch_group() const;

    void entered() override { refresh(); }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    bool covers(Vec2 at) const override;
    void pointer(InputEvent& event) override;
    void pointer_left() override { hovered_.clear(); }
    void unhandled_key(InputEvent& event) override;

  private:
    /// What the panel says of a slot.
    struct Slot {
        int unlocked = 0; // percent of all layouts
        int achievements = 0;
        bool used = false;
        bool has_run = false;
    };

    void refresh();
    void lay_out_corner();
    void lay_out_panel();
    void close();
    void ask(const std::string& name);
    void answer(bool yes);
    void draw_panel(Canvas& canvas) const;
    void draw_slot(Canvas& canvas, int place) const;

    bool open_ = false;
    std::vector<Slot> slots_; // while it is open
    MenuButtons buttons_;
    std::string hovered_;
    std::string pressed_;
    std::string asked_; // the button that the question is about
    ConfirmWindow* question_;
};
