// The player's equipment in its boxes, to be moved from one to another. There are two of these views: the equipment tab of
// the ship's screen, and the sell tab of a store, where things can also be dropped into the box that buys them.
//
// With a mouse everything is dragged. Fingers drag too, or tap a thing and then the box where it belongs.
//
// The view holds only the player's hand; every move goes to the run.
#pragma once

#include "engine/widget.h"
#include "run/goods/equipment_box.h"
#include "run_screens/run_screen_hooks.h"
#include "run_screens/ship/equipment_layout.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

class InputProfile;

class EquipmentView : public Widget {
  public:
    enum class Place { SHIP, STORE };

    EquipmentView(std::shared_ptr<RunState> run, std::shared_ptr<InputProfile> input, Place place);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

    // The player's hand.
    void press(Vec2 at);
    void motion(Vec2 at);
    void release(Vec2 at);
    bool dragging() const { return dragging_; }
    /// The box that something is dragged from; `NONE` while nothing is.
    EquipmentBox drag_source() const { return dragging_ ? pressed_ : EquipmentBox(); }

    EquipmentLayout layout() const;
    EquipmentItem item_in(EquipmentBox box) const;
    /// Whether what is dragged from a box could lie in another, or again in its own.
    bool fits(EquipmentBox from, EquipmentBox to) const;
    EquipmentBoxLook box_look(EquipmentBox box, EquipmentBox hovered) const;
    /// `noted`: in `drawn_items`.
    void draw_box(Canvas& canvas, EquipmentBox box, const EquipmentBoxLook& look, bool noted = true);

    // What the last frame showed, for mods that add to it.
    std::vector<std::pair<EquipmentBox, std::string>> drawn_items;
    EquipmentItem drawn_dragged;
    EquipmentBox drawn_info; // whose item was explained

  private:
    void press_empty(EquipmentBox box, Vec2 at);
    void tap(EquipmentBox box);
    void drop(EquipmentBox from, Vec2 at);
    void let_go();
    bool move(EquipmentBox from, EquipmentBox to);
    bool click_chrome(Vec2 at);

    void draw_texts(Canvas& canvas) const;
    void draw_beside(Canvas& canvas, EquipmentBox subject, Vec2 pointer) const;
    void draw_boxes(Canvas& canvas, EquipmentBox hovered);
    void draw_info(Canvas& canvas, EquipmentBox subject);
    void draw_chrome(Canvas& canvas, Vec2 pointer) const;
    void draw_dragged(Canvas& canvas, Vec2 pointer);

    std::shared_ptr<RunState> run_;
    std::shared_ptr<InputProfile> input_;
    bool sells_;
    EquipmentBox pressed_;
    Vec2 pressed_at_;
    Vec2 grab_; // of the pointer, from the item's top left
    bool dragging_ = false;
    Vec2 cursor_{-1000, -1000}; // where the last event was
    EquipmentBox selected_;     // by a tap
};
