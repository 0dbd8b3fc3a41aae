// Equipment is dragged as whole cards. Dropped on another of its row a card is put in there, and the cards between move
// on; while it is dragged they show where they would go.
#pragma once

#include "core/handle.h"
#include "core/hooks.h"
#include "run_screens/run_screen_hooks.h"

#include <chrono>
#include <utility>
#include <vector>

class Cards {
  public:
    /// Where a card goes that is dropped on `to`; -1 when it would not be put in there.
    static int insert_index(const EquipmentView& view, EquipmentBox from, EquipmentBox to);
    /// In which slot a card would stand after that.
    static int preview_slot(const EquipmentView& view, EquipmentBox card, EquipmentBox from, EquipmentBox to);

    // Hooks.
    static FilterAnswer<bool> move(bool done, const EquipmentView& view, RunState& run, EquipmentBox from,
                                   EquipmentBox to);
    FilterAnswer<EquipmentBoxLook> box_look(const EquipmentBoxLook& look, const EquipmentView& view, EquipmentBox box,
                                            EquipmentBox hovered, bool dragging);
    static FilterAnswer<bool> draw_dragged(Canvas& canvas, EquipmentView& view, EquipmentBox source, Vec2 pointer,
                                           Vec2 grab);

  private:
    using Clock = std::chrono::steady_clock;
    struct Card {
        EquipmentBox box;
        Vec2 at;
        Clock::time_point drawn;
    };
    Vec2 slide(EquipmentBox box, Vec2 usual, Vec2 target);

    // The drag under way.
    Handle<EquipmentView> view_;
    EquipmentBox source_;
    std::vector<Card> cards_;
};
