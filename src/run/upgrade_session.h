// Buying system levels: what they cost and how far they go.
#pragma once

#include <string_view>

class ShipState;

class UpgradeSession {
  public:
    /// How far the system goes on this ship: as its blueprint says, else as on any ship.
    static int max_level(const ShipState& ship, std::string_view system_id);
};
