
// Buying system levels: what they cost and how far they go.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class ShipState;

struct SystemInfo {
    std::vector<int> costs; // scrap from each level to the next
    int max = 0;            // highest level
    std::string title;
    std::string desc;
    int start = 1; // level at which it is installed
};

class UpgradeSession {
  public:
    /// Read once for each system; the record stays.
    static const SystemInfo& system_info(std::string_view system_id);
    /// How far the system goes on this ship: as its blueprint says, else as on any ship.
    static int max_level(const ShipState& ship, std::string_view system_id);
};
