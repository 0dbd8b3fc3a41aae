// The last sector: a base to defend, and a flagship that comes for it beacon by beacon.
//
// Its state is `RunState::boss`, which no other sector has. Each jump and each wait plays one turn of the flagship in
// place of the fleet's move. Meeting the flagship, victory and defeat: `flagship_fight.h`.
#pragma once

#include "gamedata/xml_node.h"
#include "run/last_stand/boss_state.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

class EventEngine;
class RunState;
class StarMap;

namespace LastStand {
inline constexpr const char* FINAL_DESC = "FINAL"; // description of the last sector
inline constexpr int TURNS_TO_LOSE = 4;            // turns at the base after which it falls
inline constexpr double WAIT_SLIDE = 0.6;          // how much of its next hop the flagship's mark shows during a wait

/// The last sector is being played, and the flagship is not beaten.
bool active(const RunState& run);
void enter(RunState& run, int level);

/// The beacon of the flagship; -1 without one.
int boss_beacon(const RunState& run);
/// Where it goes next; -1 at the end of its way.
int next_hop(const RunState& run);
int turns_left(const RunState& run);
/// One turn of the flagship.
void update_boss(RunState& run);
/// It leaves its beacon at the next turn.
void force_jump(RunState& run);
/// The flagship has held the base for too long, and the player is elsewhere.
bool base_destroyed(const RunState& run);

bool can_wait(const RunState& run);
bool waiting(const RunState& run);
/// 0 to 1.
double wait_progress(const RunState& run);
/// False outside the last sector.
bool wait(RunState& run);
void step_wait(RunState& run, double seconds);

struct Sector {
    std::shared_ptr<StarMap> map;
    BossState boss;
};
/// A map with a base, and the flagship's way there.
Sector generate(uint64_t sector_seed, const XmlNodePtr& desc, EventEngine& engine);
}
