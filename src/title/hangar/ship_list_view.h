// All ships of the player side by side, in one layout, over the hangar. A click on one that can be had picks it; a click
// beside the panel, or Escape, closes the list.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "run_screens/info/info_content.h"
#include "title/hangar/unlock_arrows.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class InputProfile;
class Trophies;
struct AchievementIcon;

class ShipListView : public Widget {
  public:
    /// `unlocked`: whether a layout can be had.
    ShipListView(std::function<bool(int ship, int type)> unlocked, std::shared_ptr<const InputProfile> input,
                 std::shared_ptr<const Trophies> won);

    void open(int type);
    void close() { visible = false; }
    /// Where the ship is met.
    Rect ship_rect(int ship) const;

    Signal<int, int> picked; // ship and layout; the list is closed by then

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

  private:
    struct Slot {
        int ship = 0;
        Rect rect;
        bool exists = false;  // in this layout
        bool has_any = false; // its first layout is unlocked
        bool unlocked = false;
    };
    /// What the pointer meets: a layout's button, a ship or nothing.
    struct Spot {
        int type = -1;
        int ship = -1;
        bool operator==(const Spot&) const = default;
    };

    void lay_out();
    void lay_out_types();
    Slot slot_of(int place) const;
    Spot spot_at(Vec2 at) const;
    void click(Vec2 at);
    std::optional<InfoContent> about(const Slot& slot) const;
    void look_at_arrows();
    void look_at_honours(const Slot& slot);
    void draw_heading(Canvas& canvas) const;
    void draw_slot(Canvas& canvas, const Slot& slot) const;
    void draw_honours(Canvas& canvas, const Slot& slot) const;

    std::function<bool(int ship, int type)> unlocked_;
    std::shared_ptr<const InputProfile> input_;
    std::shared_ptr<const Trophies> won_;
    int type_ = 0; // the layout shown
    Vec2 heading_;
    std::vector<MenuButton> types_;
    std::vector<Slot> slots_;
    std::vector<UnlockArrow> arrows_;
    Spot hovered_;
    Spot pressed_;
    Spot honour_; // `type`: the icon below the pointer, of that ship
};
