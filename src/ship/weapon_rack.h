// The weapons of a ship, made by the names of their blueprints.
#pragma once

#include <memory>
#include <string>
#include <vector>

class WeaponState;

/// One for each mount, all of them off. A name that the game data lacks leaves its mount free.
std::vector<std::shared_ptr<WeaponState>> make_weapons(const std::vector<std::string>& names);
