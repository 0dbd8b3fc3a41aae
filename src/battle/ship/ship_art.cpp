#include "battle/ship/ship_art.h"

#include "gamedata/varn_data.h"
#include "ship/ship_state.h"

namespace {
const std::string& first_given(const std::string& first, const std::string& second) {
    return first.empty() ? second : first;
}
}

ShipArt ShipArt::of(const ShipState& ship) {
    VarnData& data = varn_data();
    const ShipBlueprint& bp = ship.blueprint;
    ShipArt art;
    const std::string cloak = first_given(bp.cloak_img, bp.img) + "_cloak.png";
    art.cloak = data.first_texture({"img/ship/" + cloak, "img/ships_glow/" + cloak});
    const std::string enemy_shield = "img/ship/enemy_shields.png";
    if (ship.player_art()) {
        art.hull = data.texture("img/ship/" + bp.img + "_base.png");
        art.floor = data.texture("img/ship/" + first_given(bp.floor_img, bp.img) + "_floor.png");
        art.shield =
            data.first_texture({"img/ship/" + first_given(bp.shield_img, bp.img) + "_shields1.png", enemy_shield});
    } else {
        art.hull = data.first_texture({"img/ships_glow/" + bp.img + "_base.png", "img/ship/" + bp.img + "_base.png"});
        art.shield = data.texture(enemy_shield);
    }
    return art;
}
