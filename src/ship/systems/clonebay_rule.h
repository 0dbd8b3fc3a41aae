// The clone bay brings a side's dead back, one after the other, a little less skilled.
#pragma once

#include "ship/combat_records.h"
#include "ship/system_name.h"

#include <memory>
#include <string_view>
#include <vector>

class CrewMember;
class ShipState;

namespace ClonebayRule {
inline constexpr double DEATH_DELAY = 3.0; // seconds without power after which the last queued body is lost
inline constexpr double SKILL_LOSS = 0.1;  // share of each skill's cap

bool has_clonebay(const ShipState& ship);
/// A ship has either a medbay or a clone bay: the one aboard that a new system would replace. Empty for all others.
SystemName replaced_bay(const ShipState& ship, SystemName new_system);
/// Effective power, 0 while hacked.
int clone_power(const ShipState& ship);
/// Seconds of one clone.
double clone_time(int power);
/// Moves the dead of the owner's side from all these ships into the owner's queue, once they have lain there a moment.
void collect_dead(ShipState& owner, const std::vector<std::shared_ptr<ShipState>>& ships);
/// The same before one of the ships is gone: also whoever has just died.
void collect_at_once(ShipState& owner);
/// Whether the dead may still come back. Not when nobody is left to repair the bay, and a backup keeps them for ever.
bool gives_hope(const ShipState& ship);
/// Nobody who still waits comes back.
void lose_queue(ShipState& ship);
/// Answers whoever was cloned in this step, or none.
std::shared_ptr<CrewMember> tick(ShipState& ship, double seconds);
bool clone(ShipState& ship, const std::shared_ptr<CrewMember>& c);
void apply_skill_loss(CrewMember& c);
/// What each of the living regains on a jump, by the most power that the bay can carry.
double jump_health(int max_power);
void jump_heal(ShipState& ship);
/// A death that no clone bay undoes.
void kill_no_clone(CrewMember& c);
/// Queued bodies are being lost for want of power.
bool dying(const ShipState& ship);
/// Of the clone under way, 0 to 1; -1 when there is none.
double progress(const ShipState& ship);
}
