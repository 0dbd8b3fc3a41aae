// Weapons in numbers: in their tooltips, in the boxes that explain items, and for the enemy's guns.
#pragma once

#include "core/hooks.h"
#include "run_screens/info/info_content.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Qol;
struct WeaponBlueprint;

namespace WeaponStats {
inline constexpr int CHANCE_POINT = 10; // percent of one point of a weapon's chances

/// Lines that belong together; none is empty.
using Groups = std::vector<std::vector<std::string>>;

/// `qe`: the extended content is on.
Groups groups(const Qol& qol, const WeaponBlueprint& weapon, bool qe);
/// With an empty line between the groups.
std::string text(const Groups& groups);

/// `usual` makes the game's own text.
std::string tooltip(const Qol& qol, const WeaponBlueprint& weapon, const std::function<std::string()>& usual);
/// Numbers and prices of weapons, drones and augments.
FilterAnswer<InfoContent> info_content(const Qol& qol, const InfoContent& content, std::string_view kind,
                                       std::string_view name, const InfoContext& context);
}
