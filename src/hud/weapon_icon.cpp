#include "hud/weapon_icon.h"

#include "battle/crew_portrait.h"
#include "core/numbers.h"
#include "core/services.h"
#include "core/text.h"
#include "engine/canvas.h"
#include "gamedata/text_map.h"
#include "gamedata/varn_data.h"
#include "kit/hud_draw.h"

#include <algorithm>

namespace {
struct WeaponPicture {
    TexturePtr sheet; // all frames of the weapon's animation; null if the weapon has no picture
    Rect frame;       // the frame of `sheet` that is drawn
};

struct DronePicture {
    bool walks = false;
    CrewLook look;   // of a drone that walks
    TexturePtr body; // of a drone that flies
    TexturePtr gun;  // drawn over the body; most drones have none
    double down = 0; // px that body and gun are moved down
    Vec2 size{1, 1}; // pixels to reserve for the icon; (0, 0) for a drone that walks
};

/// Caches the pictures by the names of the items, because reading a blueprint takes time.
struct ItemPictures {
    ItemPictures() {
        varn_data().on_reloaded([this] {
            weapons.clear();
            drones.clear();
        });
    }
    TextMap<WeaponPicture> weapons;
    TextMap<DronePicture> drones;
};

/// The frame of the weapon's animation that shows the weapon charged.
WeaponPicture find_weapon(std::string_view name) {
    if (!varn_data().has_weapon_blueprint(name)) return {};
    const WeaponBlueprint blueprint = varn_data().weapon_blueprint(name);
    const std::string_view art = trim(blueprint.weapon_art);
    const WeaponAnim anim = varn_data().weapon_anim(art.empty() ? trim(blueprint.image) : art);
    if (!anim.has_art()) return {};
    const int charged = std::clamp(anim.charged_frame, 0, int(anim.frames.size()) - 1);
    return {anim.texture, anim.frames[size_t(charged)]};
}

/// The crew race whose portrait a drone that walks has.
std::string portrait_race(const DroneBlueprint& drone) {
    if (drone.type == "REPAIR") return "repair";
    return drone.name == "BOARDER_ION" ? "boarder_ion" : "battle";
}

/// Reads how to draw a drone from its blueprint.
DronePicture find_drone(std::string_view name) {
    DronePicture found;
    if (!varn_data().has_drone_blueprint(name)) return found;
    const DroneBlueprint drone = varn_data().drone_blueprint(name);
    found.walks = drone.type == "REPAIR" || drone.type == "BATTLE" || drone.type == "BOARDER";
    if (found.walks) {
        found.look = CrewPortrait::drone_look(portrait_race(drone));
        found.size = {}; // callers leave room for the portrait themselves
        return found;
    }
    const std::string path = "img/ship/drones/" + drone.drone_image;
    const TexturePtr charged = varn_data().texture(path + "_charged.png"); // preferred, but some drones have none
    found.body = charged ? charged : varn_data().first_texture({path + "_on.png", path + "_base.png"});
    if (charged) found.size = Vec2(charged->size);
    if (drone.type == "SHIELD") found.size += Vec2(16, 22); // more space around the icon
    const bool is_drawn_lower = drone.type == "DEFENSE" || drone.name == "COMBAT_BEAM_2";
    if (!is_drawn_lower) return found;
    found.down = 4;
    found.size.y += 2 * found.down; // the icon is centred: the same space is added above
    if (drone.type == "DEFENSE") found.gun = varn_data().texture(path + "_gun_on.png");
    return found;
}

const WeaponPicture& weapon_picture(std::string_view name) {
    return cached(service<ItemPictures>().weapons, name, [name] { return find_weapon(name); });
}
const DronePicture& drone_picture(std::string_view name) {
    return cached(service<ItemPictures>().drones, name, [name] { return find_drone(name); });
}
}

void WeaponIcon::draw_weapon(Canvas& canvas, std::string_view weapon, Vec2 center) {
    const auto& [sheet, frame] = weapon_picture(weapon);
    if (!sheet) return;
    const Transform before = canvas.transform();
    // The weapon's picture shoots upwards: swap its axes, so that the icon shoots to the right.
    canvas.set_transform(before * Transform{{0, -1}, {-1, 0}, center});
    const int width = truncated(frame.size.x), height = truncated(frame.size.y);
    const int left = width - width / 2, above = height / 2; // px of the frame on these sides of the centre
    canvas.region(sheet, Rect(-left, -above, width, height), frame);
    canvas.set_transform(before);
}

Vec2 WeaponIcon::weapon_size(std::string_view weapon) {
    const Vec2 frame = weapon_picture(weapon).frame.size;
    return {frame.y, frame.x};
}

bool WeaponIcon::drone_walks(std::string_view drone) { return drone_picture(drone).walks; }

void WeaponIcon::draw_drone(Canvas& canvas, std::string_view drone, Vec2 center) {
    const DronePicture& picture = drone_picture(drone);
    if (picture.walks) return CrewPortrait::draw_icon(canvas, picture.look, center);
    for (const TexturePtr& part : {picture.body, picture.gun}) {
        if (!part) continue;
        const Vec2 corner = center + Vec2(0, picture.down) - Vec2(part->size) / 2;
        canvas.image(part, rounded(corner));
    }
}

Vec2 WeaponIcon::drone_size(std::string_view drone) { return drone_picture(drone).size; }
