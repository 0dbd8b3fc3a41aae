#include "ship/weapon_rack.h"

#include "gamedata/varn_data.h"
#include "ship/weapon_state.h"

std::vector<std::shared_ptr<WeaponState>> make_weapons(const std::vector<std::string>& names) {
    std::vector<std::shared_ptr<WeaponState>> weapons;
    for (int mount = 0; mount < int(names.size()); ++mount) {
        WeaponBlueprint blueprint = varn_data().weapon_blueprint(names[size_t(mount)]);
        if (!blueprint.valid()) continue;
        auto weapon = std::make_shared<WeaponState>(std::move(blueprint), mount);
        weapon->powered = false;
        weapons.push_back(std::move(weapon));
    }
    return weapons;
}
