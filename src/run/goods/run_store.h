// The store of one beacon: up to four sections of three boxes, supplies, and repair of the hull.
//
// Every order has a `StoreAnswer`.
#pragma once

#include "core/fields.h"
#include "core/ordered_map.h"
#include "gamedata/event_db.h"
#include "run/goods/crew_skills.h"
#include "run/goods/equipment_box.h"
#include "run/goods/store_answer.h"
#include "run/goods/store_supplies.h"
#include "ship/crew/crew_identity.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Rng;
class RunState;
class ShipState;

/// What comes with an offer.
struct StoreExtra {
    std::optional<CrewIdentityRecord> ident; // of crew
    SkillLevels skills;
    std::string free_drone; // of a drone system
};

/// One box.
struct StoreOffer {
    std::string kind; // of `RunStore::KINDS`
    std::string name; // blueprint, race or system id; "" in an empty box
    int price = -1;
    int count = -1; // 1 on sale, 0 sold, -1 an empty box
    StoreExtra extra;
};

struct StoreSection {
    enum class Type { WEAPONS, DRONES, AUGMENTS, CREW, SYSTEMS };
    static constexpr int BOXES = 3;
    Type type = Type::WEAPONS;
    std::array<StoreOffer, BOXES> boxes;
};

/// How much of a supply there is.
struct StoreSupply {
    int count = 0;
    int price = 0; // of one
};

/// A purchase that waits for a yes or no.
struct StoreQuestion {
    int section = 0;
    int box = 0;
    std::string text_id;
    std::optional<int> usual_price; // which the offer gets back when nothing is bought
};

/// Something of the player's that a store takes.
struct SellableItem {
    EquipmentItem item;
    EquipmentBox box;
    int value = 0; // scrap
};

class RunStore {
  public:
    /// The kinds of offers, by `StoreSection::Type`.
    static constexpr std::array<std::string_view, 5> KINDS{"weapon", "drone", "augment", "crew", "system"};

    /// A store for this ship. The sector's level counts from 0; `qe` is the extended content set.
    static RunStore generate(Rng& rng, const ShipState& ship, int level, bool qe, const RarityTables& rarity);
    static int repair_price(int level);
    /// Up to `count` different names.
    static std::vector<std::string> random_items(RarityTable table, int count, Rng& rng);

    /// None outside the store.
    StoreOffer* offer(int section, int box);
    const StoreOffer* offer(int section, int box) const;
    /// Whether the player can have it, scrap aside.
    static bool active(const StoreOffer& offer, const RunState& run);
    int repair_all_price(const RunState& run) const;

    /// `OK` when the ship can take the offer, scrap aside.
    static StoreAnswer can_hold(const StoreOffer& offer, const RunState& run);
    /// Installed systems, without the subsystems.
    static int main_systems(const ShipState& ship);
    /// The text id of what the player is asked before the purchase; "" when nothing is.
    static std::string confirm_text(const StoreOffer& offer, const RunState& run);

    StoreAnswer buy(int section, int box, RunState& run);
    StoreAnswer confirm(bool yes, RunState& run);
    /// One of `SUPPLIES`.
    StoreAnswer buy_resource(std::string_view name, RunState& run);
    /// One point of hull, or all that is missing.
    StoreAnswer repair(bool all, RunState& run);

    static int sell_value(std::string_view kind, std::string_view name);
    static std::vector<SellableItem> sellable(const RunState& run);
    static StoreAnswer sell(const SellableItem& goods, RunState& run);

    std::vector<StoreSection> sections;
    OrderedMap<std::string, StoreSupply> resources; // by the names of `SUPPLIES`
    int repair_cost = 2;                            // scrap for a point of hull
    int world_level = 0;                            // of the sector that it was made for
    std::optional<StoreQuestion> pending_confirm;

  private:
    void purchase(StoreOffer& offer, RunState& run);
    static void deliver(const StoreOffer& offer, RunState& run);
};

template <class V> void fields(V& v, StoreExtra& extra) {
    v("ident", extra.ident);
    v("skills", extra.skills);
    v("free_drone", extra.free_drone);
}
template <class V> void fields(V& v, StoreOffer& offer) {
    v("kind", offer.kind);
    v("name", offer.name);
    v("price", offer.price);
    v("count", offer.count);
    v("extra", offer.extra);
}
template <class V> void fields(V& v, StoreSection& section) {
    v("type", section.type);
    v("boxes", section.boxes);
}
template <class V> void fields(V& v, StoreSupply& supply) {
    v("count", supply.count);
    v("price", supply.price);
}
template <class V> void fields(V& v, StoreQuestion& question) {
    v("section", question.section);
    v("box", question.box);
    v("text_id", question.text_id);
    v("usual_price", question.usual_price);
}
/// A beacon's store is saved with the beacon.
template <> struct ValueForm<std::shared_ptr<RunStore>> : ContentForm<RunStore> {};
template <class V> void fields(V& v, RunStore& store) {
    v("sections", store.sections);
    v("resources", store.resources);
    v("repair_cost", store.repair_cost);
    v("world_level", store.world_level);
    v("pending_confirm", store.pending_confirm);
}
