#include "run/map/space_images.h"

#include "combat/frame_place.h"
#include "core/random.h"
#include "gamedata/varn_data.h"

#include <algorithm>
#include <array>

namespace {
constexpr int MAX_TRIES = 64;
constexpr Vec2i FRAME(FramePlace::FRAME);
constexpr std::array<const char*, 8> FLEET_IMAGES{"ship/fleet/fleet_1_med.png",      "ship/fleet/fleet_2_med.png",
                                                  "ship/fleet/fleet_1_small.png",    "ship/fleet/fleet_2_small.png",
                                                  "ship/fleet/fleetfed_1_med.png",   "ship/fleet/fleetfed_2_med.png",
                                                  "ship/fleet/fleetfed_1_small.png", "ship/fleet/fleetfed_2_small.png"};

constexpr Vec2 PLANET_GUN{664, 311}; // of a planet whose place is not known
constexpr Vec2 FLEET_GUN{834, 525};

TexturePtr picture(const std::string& image) { return image.empty() ? nullptr : varn_data().texture("img/" + image); }
}

std::string SpaceImages::image_from_list(const Lists& lists, std::string_view list, Rng& rng) {
    const auto found = lists.find(std::string(list));
    if (found == lists.end()) return "";
    const std::optional<int> pick = rng.pick(int(found->second.size()));
    return pick ? found->second[size_t(*pick)] : "";
}

std::string SpaceImages::switch_background(const Lists& lists, std::string_view list, std::string_view current,
                                           Rng& rng) {
    std::string image;
    for (int tries = 0; tries < MAX_TRIES; ++tries) {
        image = image_from_list(lists, list, rng);
        if (!picture(image)) return "";
        if (image != current) break;
    }
    return image;
}

std::optional<PlanetRecord> SpaceImages::switch_planet(const Lists& lists, std::string_view list,
                                                       std::string_view current, Rng& rng) {
    if (list == NONE) return std::nullopt;
    PlanetRecord planet;
    for (int tries = 0; tries < MAX_TRIES; ++tries) {
        planet.img = image_from_list(lists, list, rng);
        if (planet.img != current) break;
    }
    const TexturePtr texture = picture(planet.img);
    if (!texture) return std::nullopt;
    planet.size = texture->size;
    planet.pos.x = rng.below(std::max(FRAME.x - planet.size.x, 1));
    planet.pos.y = rng.below(std::max(FRAME.y - planet.size.y, 1));
    planet.rot = rng.below(2) * 180;
    return planet;
}

std::optional<PlanetRecord> SpaceImages::pds_planet(const Lists& lists, Rng& rng) {
    PlanetRecord planet;
    planet.img = image_from_list(lists, PDS_LIST, rng);
    planet.rot = rng.below(2) * 180;
    const TexturePtr texture = picture(planet.img);
    if (!texture) return std::nullopt;
    planet.pos = PDS_POS;
    planet.size = texture->size;
    return planet;
}

std::vector<FleetSprite> SpaceImages::danger_zone(int danger, Rng& rng) {
    std::vector<FleetSprite> fleet;
    for (int i = 0; danger != 0 && i < 9; ++i) {
        const int rx = draw_31_bits(rng);
        const int ry = draw_31_bits(rng);
        int id = rng.below(4);
        if (danger == 2 || (danger == 3 && i > 5)) id += 4;
        if (danger == 3 && i >= 3 && i <= 5 && rng.below(2) == 1) id += 4;
        const Vec2i pos(rx % FRAME.x / 3 + i / 3 * FRAME.x / 3, i % 3 * FRAME.y / 3 + ry % FRAME.y / 3);
        fleet.push_back({FLEET_IMAGES[size_t(id)], pos});
    }
    return fleet;
}

Vec2 SpaceImages::pds_origin_for(const SpaceRecord& space) {
    if (space.danger != 0) return FLEET_GUN;
    const std::optional<PlanetRecord>& planet = space.pds_planet ? space.pds_planet : space.planet;
    return planet ? Vec2(planet->pos + planet->size / 2) : PLANET_GUN;
}
