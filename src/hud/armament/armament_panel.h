// What the weapon panel and the drone panel share: a row of boxes in the bottom bar, or upright in touch layouts, and
// the player's hand on them. A panel for one of them says what is in a slot and what an order does.
#pragma once

#include "core/handle.h"
#include "core/rect.h"
#include "engine/widget.h"
#include "hud/armament/armament_drag.h"
#include "ship/system_name.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class PowerRowHit;
class ShipState;
class SystemState;

class ArmamentPanel : public Widget {
  public:
    const bool upright;
    double beside_label = 0; // px at the end of the panel in the bottom bar, for a button that somebody adds there

    ShipState* ship() const { return ship_.get(); }
    /// A box is being dragged.
    bool dragging() const { return drag_.dragging(); }
    /// Whether a point of the canvas lies on the panel.
    bool hud_hit(Vec2 at) const;
    /// What it covers, in its own pixels: an upright panel is narrower above its frame.
    std::vector<Rect> blocks() const;
    /// The panel is saying why an order was refused, above all others.
    bool warning() const { return warns(); }
    /// A touch was held until it meant something else.
    void cancel_press();

    /// Why a system has no room for something that needs `required` bars while `used` are in use: the id of a warning.
    static std::string_view no_room_warning(const SystemState* system, int used, int required);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  protected:
    struct Place {
        Vec2 system_box; // anchor of its system's box in the bottom bar
        bool upright = false;
    };
    /// `boxes`: how many slots. `label`: a text id.
    ArmamentPanel(Handle<ShipState> ship, SystemName system, int boxes, std::string_view label, Place place);

    // Orders. Slots without an item are never named.
    virtual bool has_power(int slot) const = 0;
    virtual void press(int slot) = 0;
    virtual void depower(int slot) = 0;
    virtual void swap(int slot, int other) = 0;
    /// Whether the panel says why an order was refused.
    virtual bool warns() const = 0;

    /// Makes the box of the next slot.
    template <class Box> Box& add_box() {
        const int slot = int(drag_.boxes.size());
        Box& box = add<Box>(drag_, slot);
        box.position = box_position(slot);
        drag_.boxes.push_back(Handle<ArmamentBox>(&box));
        return box;
    }
    const SystemState* system() const;
    /// Around upright boxes.
    Rect frame() const;

  private:
    Vec2 box_position(int slot) const;
    Rect power_row() const;
    void give_power();
    void take_power();

    Handle<ShipState> ship_;
    SystemName system_;
    std::string label_;
    int box_count_;
    ArmamentDrag drag_;
    PowerRowHit* row_hit_ = nullptr; // upright only
    double row_width_ = 0;
    double time_ = 0; // seconds
};
