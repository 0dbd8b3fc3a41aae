// The hooks that ships raise. A filter's first type is its value.
#pragma once

#include "core/hooks.h"
#include "ship/combat_records.h"
#include "ship/system_name.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

class CrewMember;
class Drone;
class ShipState;
class WeaponState;
struct Damage;
struct HitOutcome;

/// Who goes to which room.
using CrewMovePlan = std::vector<std::pair<std::shared_ptr<CrewMember>, int>>;

inline constexpr Event<ShipState&, const std::string&, int, int> resource_changed{"resource_changed"}; // kind, old, new
inline constexpr Rule<CrewMovePlan(ShipState&, const CrewList&, int)> crew_move_destination{"crew_move_destination"};
inline constexpr Event<ShipState&, SystemName, const std::string&> power_up_failed{"power_up_failed"}; // and the reason
inline constexpr Event<ShipState&, SystemName> repower_attempted{"repower_attempted"};                 // system id
inline constexpr Event<ShipState&, SystemName, const std::string&> repower_failed{"repower_failed"};   // id, word
inline constexpr Filter<int, ShipState&, SystemName> damage_system_filter{"damage_system"};            // key
inline constexpr Event<ShipState&, SystemName, int> system_damaged{"system_damaged"};                  // key, bars
inline constexpr Event<ShipState&, SystemName, int> system_repaired{"system_repaired"}; // key, damage left
inline constexpr Rule<int(const ShipState&)> evasion{"evasion"};
inline constexpr Event<ShipState&, bool> dodge_rolled{"dodge_rolled"};
inline constexpr Event<ShipState&, const std::string&, int> augment_resisted{"augment_resisted"}; // id, room or -1
inline constexpr Filter<double, CrewMember&, ShipState&, const Damage&> damage_crew{"damage_crew"};
inline constexpr Event<ShipState&, CrewMember&, double> crew_damaged{"crew_damaged"};
inline constexpr Filter<int, ShipState&> damage_hull{"damage_hull"}; // negative repairs
inline constexpr Event<ShipState&, int, const HitOutcome&> room_damaged{"room_damaged"};
inline constexpr Event<ShipState&, CrewMember&> crew_died{"crew_died"};
inline constexpr Event<ShipState&, WeaponState&> weapon_charged{"weapon_charged"};
inline constexpr Filter<double, const ShipState&, const std::string&> augment_value_filter{"augment_value"}; // id
inline constexpr Event<ShipState&, SystemName> system_installed{"system_installed"};                         // id
inline constexpr Event<ShipState&, SystemName> system_removed{"system_removed"};                             // id
inline constexpr Event<ShipState&, const std::string&> augment_added{"augment_added"};
inline constexpr Event<ShipState&, const std::string&> augment_removed{"augment_removed"};
inline constexpr Event<ShipState&, WeaponState*> missile_saved{"missile_saved"};
