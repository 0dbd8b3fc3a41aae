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
    bool sells = false;      // in a store, with the box that buys
    bool sell_below = false; // that one lies under the window, not beside it

    /// Those that there are, in the order in which they are drawn and met.
    std::vector<EquipmentBox> boxes() const;
    /// `NONE` beside them.
    EquipmentBox box_at(Vec2 at) const;
    /// What the pointer meets. An overflow box is met everywhere on the drop box around it.
    Rect hit_rect(EquipmentBox box) const;
    /// Where its card is drawn.
    Rect card_rect(EquipmentBox box) const;

    Rect sell_rect() const;
    /// Around an overflow box: what it says, and its place.
    static DropBox overflow(EquipmentBox::Kind kind);
    Rect overflow_rect(EquipmentBox::Kind kind) const;
    /// Around all that lies outside the window; empty when nothing does.
    Rect beside() const;
};
