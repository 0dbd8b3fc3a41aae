// Buying system and reactor levels during one stay on the ship screen's upgrades tab.
//
// Each level is paid at once and stays pending: it can be given back for its price until `commit` makes it the ship's.
// The reactor is bought like a system, with the id "reactor".
#pragma once

#include "core/ordered_map.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class ShipState;

struct UpgradeBox {
    std::string system_id; // empty: a box without a system
    bool top = true;       // of the two rows
};

/// To buying a level.
enum class UpgradeAnswer {
    OK,
    MAX,   // there is no further level, or no such system aboard
    SCRAP, // too little of it
};

class UpgradeSession {
  public:
    /// Of the boxes.
    static constexpr std::array<std::string_view, 16> ORDER{
        "shields", "engines", "medbay",     "clonebay", "oxygen",    "weapons", "drones", "pilot",
        "sensors", "doors",   "teleporter", "cloaking", "artillery", "battery", "mind",   "hacking"};
    static constexpr int BOXES = 12; // at least
    static constexpr int REACTOR_MAX = 25;

    /// How far the system goes on this ship: as its blueprint says, else as on any ship.
    static int max_level(const ShipState& ship, std::string_view system_id);
    /// The top row first.
    static std::vector<UpgradeBox> layout(const ShipState& ship);
    /// From level `n` to the next.
    static int reactor_cost(int n);

    // What the next level costs; -1 when there is none to buy.
    int cost_next(const ShipState& ship, std::string_view system_id) const;
    int reactor_cost_next(const ShipState& ship) const;

    /// With the pending levels.
    int reactor_level(const ShipState& ship) const;
    /// Levels of this system that are paid and not yet the ship's.
    int pending(std::string_view system_id) const;
    bool has_pending() const;

    UpgradeAnswer buy(ShipState& ship, std::string_view id);
    // These answer how much scrap came back.
    int refund(ShipState& ship, std::string_view id);
    int undo_all(ShipState& ship);
    /// What was upgraded: "system_upgrade", "weapon_upgrade" and "reactor_upgrade", in this order.
    std::vector<std::string> commit(ShipState& ship);

  private:
    OrderedMap<std::string, int> pending_; // only systems that have some
    int pending_reactor_ = 0;
};
