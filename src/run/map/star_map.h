// The map of one sector: beacons, the links between them, the event that waits at each, and the clouds over some.
//
//     const StarMapPtr map = StarMap::generate(seed, description, engine);
//     for (int next : map->links_of(map->start)) ...
//
// It is made in map_maker.cpp and nebula_clouds.cpp.
#pragma once

#include "core/rect.h"
#include "gamedata/xml_node.h"
#include "run/map/beacon.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class EventEngine;
class StarMap;
using StarMapPtr = std::shared_ptr<StarMap>;

struct NebulaCloud {
    std::string img; // below "img/"
    Rect rect;       // map pixels
};

enum class MapLineKind { CURRENT, HOVER };

struct MapLine {
    int from = -1;
    int to = -1;
    MapLineKind kind = MapLineKind::CURRENT;

    bool operator==(const MapLine&) const = default;
};

/// Files of "img/map".
struct BeaconIcon {
    std::string shadow;
    std::string icon;
};

class StarMap {
  public:
    static constexpr int QUEST_NO_EVENT = -2;
    static constexpr int QUEST_NONE = -1;
    static constexpr double MARKER_RADIUS = 22.0;
    static constexpr double MARKER_DEG_PER_S = 18.0;

    /// A map with start, exit and events. The engine's draws begin anew, with the seed. The first sector of a run has a
    /// start event of its own.
    static StarMapPtr generate(uint64_t sector_seed, const XmlNodePtr& desc, EventEngine& engine,
                               const std::string& start_event = "");
    /// Start, exit and all links lead to beacons. Ask it of maps that come from mods and saves.
    bool is_sound() const;

    /// None for an id outside the map.
    Beacon* beacon(int id);
    const Beacon* beacon(int id) const;
    /// Empty for an id outside the map.
    const std::vector<int>& links_of(int id) const;
    bool connected(int a, int b) const;
    /// The shortest way, both ends included; empty when there is none.
    std::vector<int> path(int a, int b) const;
    bool all_connected() const;
    /// -1 for an empty cell.
    int beacon_at_cell(Vec2i cell) const;
    /// Counts an arrival: the beacon and those next to it are known from now on.
    void visit(int id);

    /// Where a quest may wait: the fleet leaves time to get there, or it is forced.
    std::vector<int> quest_candidates(int current, Vec2 fleet_center, bool force) const;
    /// The beacon where the quest's event waits from now on, `QUEST_NO_EVENT` or `QUEST_NONE`.
    int add_quest(EventEngine& engine, const std::string& event_name, int current, Vec2 fleet_center, bool force);
    /// Marks the first beacon with that event as a quest; -1 when none has it.
    int mark_event_quest(const std::string& event_name);

    /// The lines from the current beacon, and from the one under the pointer (-1 none).
    std::vector<MapLine> visible_connections(int current, int hover, bool show_paths = true) const;
    bool intel_visible(int id, bool scanners) const;
    BeaconIcon beacon_icon(int id, bool scanners) const;
    /// The mark that circles the current beacon: its next angle in degrees, and its place relative to the beacon.
    static double marker_step(double angle, double seconds, bool out_of_fuel);
    static Vec2 marker_offset(double angle);

    /// A piece of advice for the first beacon of a run.
    static std::string start_tip(EventEngine& engine, uint64_t sector_seed);

    std::vector<Beacon> beacons;
    int start = -1;
    int exit = -1;
    std::vector<NebulaCloud> clouds;
    uint64_t seed = 0;
    int regenerations = 0; // layouts thrown away
    std::string desc_name; // of the sector's description
    bool revealed = false; // what waits at every beacon is known
};

/// Saved whole. A damaged one is refused.
template <> struct ValueForm<StarMapPtr> {
    static Value save(const StarMapPtr& map, const FieldScope& scope);
    static bool load(const Value& value, StarMapPtr& map, const FieldScope& scope);
};
