// The panel COMPARE beside a store or the equipment: two places for cards, and below them the table of what lies there.
//
// With a mouse it stands in the column where its host explains things, and steps aside for that. On touch screens it looks
// for a free place of its own. A card leaves by its cross, by the right button, or dragged out; dragged onto the other
// place, both change.
#pragma once

#include "engine/widget.h"
#include "run/goods/equipment_box.h"

#include <optional>

class Compare;
class RunState;

class ComparePanel : public Widget {
  public:
    ComparePanel(Compare& compare, Widget& host);

    /// For something dropped at a point of the canvas: its slot, -1 beside both; none outside the panel.
    std::optional<int> drop_slot(Vec2 canvas_point) const;
    /// While something is dragged it lies where its host would explain that.
    bool covers_info() const;
    /// Frame and cards, in the host's own drawing: below what it explains. `pointer` is the host's.
    void draw_below(Canvas& canvas, Vec2 pointer) const;

    void update(double seconds) override;
    void pointer(InputEvent& event) override;
    void draw(Canvas& canvas) override;

  private:
    /// The player's hand on a card.
    struct Press {
        int slot;
        bool on_cross;
        Vec2 at;
        bool dragging = false;
    };

    // The host.
    const RunState& run() const;
    bool in_store() const;
    bool host_explains() const;
    bool steps_aside() const;

    // Places, in the panel's pixels.
    void find_place();
    std::optional<Vec2> place_below(bool& upright) const;
    std::optional<Vec2> place_left() const;
    bool on_canvas(const Rect& place) const;
    Rect slot_rect(int slot) const;
    Rect cross(int slot) const;
    int slot_at(Vec2 at) const;

    void release(Vec2 at);
    bool drags() const { return press_ && press_->dragging; }
    EquipmentItem dragged() const;
    void stage_drag();

    void draw_cards(Canvas& canvas, Vec2 pointer, Vec2 origin) const;
    void draw_card(Canvas& canvas, int slot, int target, Vec2 pointer, Vec2 origin) const;
    void draw_cross(Canvas& canvas, const Rect& area, bool hot) const;
    void draw_drag(Canvas& canvas) const;
    void draw_table(Canvas& canvas) const;
    void draw_info(Canvas& canvas, const EquipmentItem& item, bool owned) const;

    Compare& compare_;
    Widget& host_;
    bool upright_ = false;
    std::optional<Press> press_;
    Vec2 at_{-1000, -1000}; // the pointer
};
