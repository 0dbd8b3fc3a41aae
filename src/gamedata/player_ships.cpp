#include "gamedata/player_ships.h"

#include "gamedata/varn_data.h"

std::string blueprint_of(int ship, int type) {
    constexpr const char* SUFFIXES[] = {"", "_2", "_3"};
    return std::string(SHIP_BLUEPRINTS[size_t(ship)]) + SUFFIXES[type];
}

std::string ship_title(const std::string& blueprint) {
    const std::string name = varn_data().text_field(varn_data().ship_blueprint_text(blueprint), "name");
    return name.empty() ? blueprint : name;
}

bool layout_exists(int ship, int type) {
    return ship >= 0 && ship < int(SHIP_BLUEPRINTS.size()) && type >= 0 && type < ship_layouts(ship) &&
           varn_data().has_ship_blueprint(blueprint_of(ship, type));
}
