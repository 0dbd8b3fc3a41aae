// The steps in which the map of a sector is made. The last sector makes its own from the same ones.
#pragma once

#include "gamedata/xml_node.h"

#include <cstdint>
#include <string>

class EventEngine;
class StarMap;

namespace MapMaker {
inline constexpr int MAX_LAYOUTS = 200;

/// The engine starts the sector's row of draws, forgets what the last sector used up, and meets this one's peoples.
void begin_sector(EventEngine& engine, uint64_t sector_seed, const XmlNodePtr& desc);
/// What waits at the first beacon.
std::string start_event(const XmlNodePtr& desc);

/// Beacons and links anew; nothing of an earlier layout stays.
void populate_grid(StarMap& map, EventEngine& engine);
/// A beacon of the first column.
int draw_start(const StarMap& map, EventEngine& engine);
/// For a layout that nothing better came of: at least two beacons, and a way between any two.
void join_parts(StarMap& map);
/// The one with the longest way from there.
int farthest_from(const StarMap& map, int id);

/// Clouds, and an event at each beacon that has none yet.
void place_events(StarMap& map, const XmlNodePtr& desc, EventEngine& engine);
}
