// Picks what a beacon's space shows. The order of the draws is fixed: a run's seed must give the same skies again.
#pragma once

#include "run/map/space_record.h"

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class Rng;

namespace SpaceImages {
using Lists = std::unordered_map<std::string, std::vector<std::string>>; // the image lists of the event files

inline constexpr const char* DEFAULT_BACK = "BACKGROUND";
inline constexpr const char* DEFAULT_PLANET = "PLANET";
inline constexpr const char* NONE = "NONE"; // the planet list of a beacon without a planet
inline constexpr const char* PDS_LIST = "PLANET_POPULATED";
inline constexpr const char* PULSAR_BACK = "stars/bg_dullstars.png";
inline constexpr const char* SANDBOX_BACK = "stars/bg_darknebula.png";
inline constexpr const char* FLEET_BIG = "ship/fleet/fleet_big.png";
inline constexpr Vec2i PDS_POS{600, 247};
inline constexpr Vec2i FLEET_BIG_POS{550, 447};
inline constexpr int FLEET_OFFSET = 150;

/// Empty for a missing or empty list, and then nothing is drawn from `rng`.
std::string image_from_list(const Lists& lists, std::string_view list, Rng& rng);
/// Another one than `current`, if the list allows it.
std::string switch_background(const Lists& lists, std::string_view list, std::string_view current, Rng& rng);
std::optional<PlanetRecord> switch_planet(const Lists& lists, std::string_view list, std::string_view current,
                                          Rng& rng);
std::optional<PlanetRecord> pds_planet(const Lists& lists, Rng& rng);
/// One ship in each cell of a grid of three by three.
std::vector<FleetSprite> danger_zone(int danger, Rng& rng);
/// Where on the frame the shots of a planet's or a fleet's guns start.
Vec2 pds_origin_for(const SpaceRecord& space);
}
