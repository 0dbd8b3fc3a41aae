// The clouds over some beacons of a sector.
#pragma once

#include <string>
#include <vector>

class EventEngine;
class StarMap;

namespace NebulaClouds {
/// Spreads clouds until as many beacons lie in them as there are events for such places.
void place(StarMap& map, std::vector<std::string> events, EventEngine& engine);
}
