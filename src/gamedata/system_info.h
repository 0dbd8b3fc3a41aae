// What the game data says of each ship system: what its levels cost and how far it goes.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct SystemInfo {
    std::vector<int> costs; // scrap from each level to the next
    int max = 0;            // highest level
    std::string title;
    std::string desc;
    int start = 1; // level at which it is installed
};

/// Read once for each system; the record stays until the game data is reloaded.
const SystemInfo& system_info(std::string_view system_id);
/// The level at which a system that got `power` bars starts.
int start_level(std::string_view system_id, int power);
