// The player's hand on a row of weapon or drone boxes: tells a click from a drag, swaps what two boxes hold while one is
// dragged across the other, and reports right presses. A panel makes one for its boxes and says what each of these does.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"

#include <functional>
#include <utility>
#include <vector>

class ArmamentDrag;

/// One slot of such a row.
class ArmamentBox : public Widget {
  public:
    /// The handler must live as long as the box.
    ArmamentBox(ArmamentDrag& drag, int slot)
        : index(slot)
        , drag_(drag) {}

    virtual bool has_item() const = 0;
    void pointer(InputEvent& event) override;

    const int index;      // of its slot
    bool dragged = false; // its picture is
    Vec2 drag_offset;     // of the picture, in the box's pixels

  protected:
    const ArmamentDrag& drag() const { return drag_; }

  private:
    ArmamentDrag& drag_;
};

class ArmamentDrag {
  public:
    static constexpr double DRAG_DIST = 7; // pixels from the press at which a mouse begins to drag

    using Click = std::function<void(int slot)>;
    using Swap = std::function<void(int slot, int other)>;

    /// All three are told only of boxes that hold something.
    ArmamentDrag(Click click, Swap swap, Click depower)
        : click_(std::move(click))
        , swap_(std::move(swap))
        , depower_(std::move(depower)) {}

    /// `at`: the event's place on the canvas. Whether the event was meant for the row.
    bool input(const ArmamentBox& box, const InputEvent& event, Vec2 at);
    void cancel();
    bool dragging() const { return dragging_; }

    std::vector<Handle<ArmamentBox>> boxes; // in the order of their slots
    bool refused = false;                   // the panel says why, where a box's tooltip would lie

  private:
    void press(const ArmamentBox& box, Vec2 at);
    void move(Vec2 at);
    void release();
    ArmamentBox* box(int slot) const;
    ArmamentBox* box_at(Vec2 at) const;

    Click click_;
    Swap swap_;
    Click depower_;
    int slot_ = -1; // pressed or dragged, -1 none
    Vec2 press_;    // on the canvas; moves along with each swap
    bool dragging_ = false;
};
