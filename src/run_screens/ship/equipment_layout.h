// Where the boxes of the player's equipment lie on the frame, in the ship's screen and in a store.
//
//     const EquipmentLayout layout{run, true};
//     const EquipmentBox target = layout.box_at(pointer);
#pragma once

#include "core/rect.h"
#include "run/goods/equipment_box.h"
#include "run_screens/ship/drop_box.h"

#include <vector>

class RunState;

struct EquipmentLayout {
    const RunState& run;
    bool sells = false;      // the boxes are shown in a store, beside its sell box
    bool sell_below = false; // the sell box lies below the window, not to its left

    /// The boxes that the ship has now, in the order in which they are drawn.
    std::vector<EquipmentBox> boxes() const;
    /// The box at this point; its kind is `NONE` if there is none.
    EquipmentBox box_at(Vec2 at) const;
    /// The area in which a box reacts to the pointer: its card, or for an overflow box the whole drop box around it.
    Rect hit_rect(EquipmentBox box) const;
    /// The area of a box's card.
    Rect card_rect(EquipmentBox box) const;

    /// The area of a store's sell box.
    Rect sell_rect() const;
    /// The drop box around an overflow box, which holds an item that found no room. `kind`: `OVER` or `OVER_AUG`.
    static DropBox overflow(EquipmentBox::Kind kind);
    /// The area of the drop box around an overflow box.
    Rect overflow_rect(EquipmentBox::Kind kind) const;
    /// The smallest area with all boxes that lie outside the window; empty if there are none.
    Rect beside() const;
};
