#include "title/hangar/mini_ship.h"

#include "gamedata/player_ships.h"
#include "gamedata/varn_data.h"

TexturePtr mini_ship(int ship, int layout) {
    constexpr int LAYOUT_A = 0;
    std::vector<std::string> paths; // the first one that exists is used
    for (const int type : {layout, LAYOUT_A})
        if (layout_exists(ship, type))
            paths.push_back("img/customizeUI/miniship_" + varn_data().ship_blueprint(blueprint_of(ship, type)).img +
                            ".png");
    return varn_data().first_texture(paths);
}
