// The hooks that a run raises. A filter's first type is its value.
#pragma once

#include "core/hooks.h"

#include <memory>
#include <string>
#include <vector>

class CrewMember;
class RunState;
class RunStore;
class ShipState;
class StarMap;
struct ChoiceView;
struct EventRecord;
struct SpaceRecord;
struct StoreOffer;

inline constexpr Event<RunState&> run_started{"run_started"};
/// With the `verdict` on its end: "victory" or "gameover".
inline constexpr Event<RunState&, const std::string&> run_ended{"run_ended"};
/// The flagship's last hull is gone. Whoever listens plays the music for it.
inline constexpr Event<RunState&> victory_begins{"victory_begins"};

// Travel.
/// With the sector's level, counted from 0.
inline constexpr Filter<std::shared_ptr<StarMap>, RunState&, int> map_generated{"map_generated"};
/// The sector's level, counted from 0, and the name of its description. The final sector counts too.
inline constexpr Event<RunState&, int, const std::string&> sector_entered{"sector_entered"};
inline constexpr Event<RunState&> secret_sector_entered{"secret_sector_entered"};
/// The beacon to jump to. Cancelled: the ship stays.
inline constexpr Filter<int, RunState&> before_jump{"before_jump"};
inline constexpr Event<RunState&, int> beacon_arrived{"beacon_arrived"};
/// What the space around the beacon looks like.
inline constexpr Filter<std::shared_ptr<SpaceRecord>, RunState&, int> space_chosen{"space_chosen"};

// Events.
/// Cancelled: nothing is shown.
inline constexpr Filter<std::shared_ptr<EventRecord>, RunState&> event_resolved{"event_resolved"};
inline constexpr Event<RunState&, int, const ChoiceView&> choice_chosen{"choice_chosen"};
/// The quest's event and its beacon, below 0 when it has none yet.
inline constexpr Event<RunState&, const std::string&, int> quest_added{"quest_added"};
/// An event gives the ship, once a run; the player may have had it before.
inline constexpr Event<RunState&, int> ship_unlocked{"ship_unlocked"};
/// Somebody left the player's ship for good, or was cloned at once.
inline constexpr Event<ShipState&, CrewMember&, bool> crew_removed{"crew_removed"};

// Encounters.
inline constexpr Event<RunState&, ShipState&> enemy_ship_built{"enemy_ship_built"};
/// The word of a `CombatOutcome`.
inline constexpr Event<RunState&, const std::string&> combat_outcome{"combat_outcome"};

// Stores and the ship screen.
inline constexpr Filter<std::shared_ptr<RunStore>, RunState&> store_generated{"store_generated"};
/// The price. Cancelled: nothing is bought.
inline constexpr Filter<int, const StoreOffer&, RunState&> store_purchase{"store_purchase"};
/// What kind of thing it was, or "repair".
inline constexpr Event<RunState&, const std::string&> store_bought{"store_bought"};
/// "system_upgrade", "weapon_upgrade", "reactor_upgrade".
inline constexpr Event<RunState&, const std::vector<std::string>&> upgrades_applied{"upgrades_applied"};
