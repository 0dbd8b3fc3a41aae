// What augments do. Each is read where it matters; this is the one place that knows their numbers.
#pragma once

#include "core/color.h"
#include "core/vec2.h"

#include <string>
#include <string_view>

class CrewMember;
class Rng;
class ShipState;
class WeaponState;

namespace AugmentRule {
inline constexpr int MAX = 3; // augments that a ship can hold
inline constexpr int SUPER_SHIELD_POINTS = 5;
inline constexpr double SLUG_GEL_REPAIR = 0.75;
inline constexpr double STIMS_WALK_TIME = 0.7;
inline constexpr int REPAIR_ARM_HULL = 2;
inline constexpr double HACK_STUN = 0.2;
inline constexpr Color RESIST_ROOM_COLOR = Color::bytes(40, 210, 230);
inline constexpr Color RESIST_SHIELD_COLOR = Color::bytes(40, 240, 40);
inline constexpr Color SUPER_DAMAGE_COLOR = Color::bytes(40, 240, 40);

int count(const ShipState* ship, std::string_view id);
inline bool has(const ShipState* ship, std::string_view id) { return count(ship, id) > 0; }
double data_value(std::string_view id);
/// Count times data value, after the filter `augment_value`.
double value(const ShipState& ship, std::string_view id);
bool stackable(std::string_view id);
bool duplicate_refused(const ShipState& ship, std::string_view id);
/// False when the ship holds as many as it can.
bool add(ShipState& ship, std::string_view id);
bool remove(ShipState& ship, std::string_view id);

/// The ship whose augments help this member.
const ShipState* crew_owner(const ShipState* ship, const CrewMember& who);
bool resist(const ShipState& ship, std::string_view id, Rng& rng);
bool ion_resist(const ShipState& ship, Rng& rng);
bool crystal_check(ShipState& ship, Vec2 point, Rng& rng);
double move_mult(const ShipState* ship, const CrewMember& who);
double walk_time(const ShipState* ship, const CrewMember& who);
double suffocation_mult(const ShipState* ship);
double nano_speed(const ShipState& ship, int room);
double charge_mult(const ShipState& ship);
double shield_recharge_mult(const ShipState& ship);
int scrap_income(ShipState& ship, int amount);
/// Whether the missiles were saved.
bool spend_missiles(ShipState& ship, int count, Rng& rng, WeaponState* weapon);
void tick(ShipState& ship, double seconds);
void jump_weapons(ShipState& ship);
bool drones_disrupted(const ShipState& owner);
bool life_scanner(const ShipState& ship);
bool bypasses_super(const ShipState& ship);
}
