// Where the player's equipment lies: moving it between boxes, selling it, and finding room for what is won.
//
// Most of it lives elsewhere: weapons, drones and augments on the ship, cargo in the run. Their lists are packed, so a
// box beyond the end of a list is empty. Only the two overflow boxes are kept here. Cargo takes weapons and drones.
#pragma once

#include "run/goods/equipment_box.h"

#include <string>
#include <string_view>
#include <vector>

class RunState;
class ShipState;
struct RewardRow;

class ShipInventory {
  public:
    static constexpr int CARGO_SLOTS = 4;

    // What there is. A box that is not valid is no place on this ship.
    /// In the order in which they are shown, those that are not valid included.
    static std::vector<EquipmentBox> all_boxes(const RunState& run);
    bool valid(const RunState& run, EquipmentBox box) const;
    EquipmentItem item_at(const RunState& run, EquipmentBox box) const;
    /// The kind of a blueprint name: "weapon" when the game data knows it as nothing else.
    static std::string item_kind(std::string_view name);
    /// Whether the box belongs to the cargo, the overflow box for items included.
    static bool is_cargo(EquipmentBox box);
    bool can_hold_weapon(const RunState& run, EquipmentBox box) const;
    bool can_hold_drone(const RunState& run, EquipmentBox box) const;
    static bool can_hold_augment(EquipmentBox box);
    static int cargo_free(const RunState& run);
    int sell_value(const RunState& run, EquipmentBox box) const;
    /// The boxes that hold something.
    std::vector<EquipmentBox> sellable(const RunState& run) const;
    /// Where `add_reward` puts something; no box when it turns into scrap. `taken`: by what comes before it.
    EquipmentBox place_for(const RunState& run, const EquipmentItem& item,
                           const std::vector<EquipmentBox>& taken = {}) const;

    // Changes.
    bool accepts(const RunState& run, EquipmentBox from, EquipmentBox to) const;
    /// False, and nothing changed, when `accepts` refuses.
    bool move_or_swap(RunState& run, EquipmentBox from, EquipmentBox to);
    /// The scrap gained, -1 when there is nothing to sell.
    int sell(RunState& run, EquipmentBox box);
    /// Something won or bought: into a slot, else the cargo, else an overflow box ("over"). Beyond that it turns into
    /// scrap.
    RewardRow add_reward(RunState& run, const std::string& kind, const std::string& name);
    /// What lies in the overflow boxes is left behind, once the player has seen it there.
    void on_jump();
    /// To be called by whoever takes something out of the run's cargo: no empty names at its end.
    static void trim_cargo(RunState& run);
    /// To be called by whoever takes a weapon or drone off the ship: mounts and slots follow the lists.
    static void renumber(ShipState& ship);

    EquipmentItem over_item;
    std::string over_aug;
    bool over_active = false; // the box exists
    bool over_aug_active = false;
    bool open_request = false; // something has just gone there, and the player should see it

  private:
    void put(RunState& run, EquipmentBox box, const EquipmentItem& item);
    RewardRow add_augment(ShipState& ship, const std::string& name);
};

template <class V> void fields(V& v, ShipInventory& inventory) {
    v("over_item", inventory.over_item);
    v("over_aug", inventory.over_aug);
    v("over_active", inventory.over_active);
    v("over_aug_active", inventory.over_aug_active);
    v("open_request", inventory.open_request);
}
