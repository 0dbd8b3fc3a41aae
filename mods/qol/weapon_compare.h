// The two places of COMPARE, which a campaign's store and equipment share. Weapons and drones get there by dragging: the
// player's own from the equipment, others straight from the store's offers. Each window has a panel that shows them.
#pragma once

#include "core/handle.h"
#include "core/hooks.h"
#include "core/vec2.h"
#include "engine/input_event.h"
#include "run/goods/equipment_box.h"
#include "run_screens/info/info_content.h"

#include <array>
#include <optional>
#include <vector>

class Canvas;
class ComparePanel;
class EquipmentView;
class Qol;
class StoreView;
class Widget;

class Compare {
  public:
    static constexpr int COUNT = 2;
    static constexpr double DRAG = 9; // pixels from a press at which a drag begins

    struct Slot {
        EquipmentItem item;
        bool owned = false; // it came from the ship
    };
    /// An offer of a store under the pressed pointer. Points are the store's.
    struct StoreDrag {
        Handle<StoreView> store;
        EquipmentItem item;
        Vec2 start;
        Vec2 at;
        Vec2 grab; // of the press in the card
        bool active = false;
    };

    explicit Compare(const Qol& qol_)
        : qol(qol_) {}
    static bool enabled();

    // The slots.
    void reset();
    /// Another campaign begins. The first one of the program takes what the command line names.
    void new_run();
    /// Any `slot` but the two means the next free one. What is no weapon or drone is refused; the two are of one kind.
    bool put(int slot, const Slot& what);
    void clear(int slot) { slots[size_t(slot)] = {}; }
    void swap() { std::swap(slots[0], slots[1]); }
    int next_slot() const { return slots[0].item.empty() ? 0 : 1; }
    bool comparable() const;

    void add_panel(Widget& host);
    /// What is dragged over a window; empty for nothing.
    EquipmentItem dragged_over(const Widget& host) const;
    const StoreDrag* store_drag_of(const Widget& host) const;
    void forget_drag(const Widget& host);
    /// The equipment that a window shows; none on a store's buy tab.
    static EquipmentView* equipment_of(const Widget& host);
    /// The offer below a point of the store, in the hand of whoever presses there.
    static std::optional<StoreDrag> offer_at(StoreView& store, Vec2 at);
    void stage_drag(const StoreDrag& drag) { store_drag_ = drag; }

    // Hooks.
    FilterAnswer<bool> equipment_drop(bool done, const EquipmentView& view, EquipmentBox from, Vec2 at);
    /// Nothing is explained where the panel waits for what is dragged.
    FilterAnswer<InfoContent> info_content() const;
    FilterAnswer<InputEvent> store_input(const InputEvent& event, StoreView& store);
    void store_draw(Canvas& canvas, StoreView& store) const;
    void equipment_draw(Canvas& canvas, EquipmentView& view, Vec2 pointer) const;

    const Qol& qol;
    std::array<Slot, COUNT> slots;

  private:
    /// `at`: pixels of `on`. False when no panel lies there.
    bool drop(const Widget& on, Vec2 at, const Slot& what);
    FilterAnswer<InputEvent> release(const InputEvent& event, StoreView& store);

    std::optional<StoreDrag> store_drag_;
    std::vector<Handle<ComparePanel>> panels_;
    bool prefilled_ = false;
};
