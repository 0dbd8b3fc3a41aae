// Two weapons or two drones in numbers, side by side.
#pragma once

#include "core/color.h"
#include "core/value.h"
#include "run/goods/equipment_box.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

class Qol;
struct WeaponBlueprint;

struct CompareRow {
    std::string label;
    std::string text[2];
    Color color[2];
};

namespace CompareTable {
/// By the row that shows them; null or absent for what the item does not have.
using Values = std::map<std::string_view, Value>;

Values weapon_values(const WeaponBlueprint& weapon, int cost, bool qe);
Values drone_values(std::string_view name, int cost);
/// Both of the same kind. What neither of them has is left out.
std::vector<CompareRow> rows(const Qol& qol, const EquipmentItem& a, const EquipmentItem& b, bool qe);
}
