// What mods declare for the player to set: groups, each with one switch, and the items in them.
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <vector>

enum class SettingType { BOOL, ENUM, FLOAT };

struct SettingItem {
    std::string id; // unique among all groups
    std::string label;
    std::string tooltip;
    SettingType type = SettingType::BOOL;
    Value standard = true; // until somebody chooses
    std::vector<std::string> options;
    double min = 0;
    double max = 1;
    double step = 0.1;
    bool gameplay = false;    // stays as it is for the length of a run
    std::optional<Value> off; // while the group is off; by default false, the first option, or `standard`
    std::string group;        // filled in by the store
};

struct SettingGroup {
    std::string id;
    std::string label;
    std::string desc;
    std::string owner; // the mod that declared it
    std::vector<std::string> items;
};
