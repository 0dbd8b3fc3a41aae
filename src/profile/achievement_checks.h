// What earns the achievements of a run: one row for each, with the occasion on which the answer can change.
//
// Those that a single moment shows, and nothing afterwards, are in `achievement_watch.cpp`.
#pragma once

#include "core/handle.h"
#include "core/ordered_map.h"
#include "run/run_state.h"

#include <span>
#include <string_view>

class Beam;
class ShipState;
class WeaponState;

enum class Occasion {
    STEP,       // of any fight or peaceful stay
    ENEMY_STEP, // ... with an enemy who is not destroyed
    ARRIVAL,
    FRIENDLY_WORD, // the crew's peoples had an answer of their own
    FAILED_DODGE,
    SECTOR_5, // this or a later one is entered
    SECTOR_8,
    DESTROYED, // the enemy
    CREW_DEAD, // the enemy's
    WON,       // the enemy fights no more, whatever became of it
};

/// What the ships did since the last arrival. It is not saved.
struct FightRecord {
    OrderedMap<Handle<WeaponState>, int> volleys;
    bool attack_drones = false; // the player's; they are back before the wreck has burnt out
    OrderedMap<Handle<Beam>, int> beam_kills;
    OrderedMap<Handle<ShipState>, OrderedMap<int, double>> beam_hits; // ship -> room -> `RunTrack::time` of the last
};

struct Evidence {
    const RunState& run;
    const ShipState& ship;  // the player's
    const ShipState* enemy; // none at a lonely beacon
    const FightRecord& fight;

    const RunAchievements& ach() const { return run.track.ach; }
    int count(std::string_view flag) const { return run.track.flag(flag); }
    bool never(std::string_view flag) const { return count(flag) == 0; }
};

struct AchievementCheck {
    std::string_view id;
    Occasion occasion;
    bool (*earned)(const Evidence&);
};

std::span<const AchievementCheck> achievement_checks();
