// Mind control: somebody of the other side fights for this ship for a while.
#pragma once

#include "ship/answers.h"
#include "ship/combat_records.h"

class ShipState;

namespace MindRule {
inline constexpr int LOCK = 4;             // lock units of 5 s
inline constexpr double RESIST_SHOW = 2.0; // seconds

/// 0 to 3; it still counts while the system is hacked.
int level(const ShipState& ship);
bool can_use(const ShipState& ship);
bool charged(const ShipState& ship);
/// Toggles the player's arming.
ArmAnswer arm(ShipState& ship);
/// True when an armed click was used up; `room_ship` is the ship of the room.
bool room_clicked(ShipState& ship, ShipState& room_ship, int room);
bool blocked_by_blackout(const ShipState& room_ship, int room);
void queue_room(ShipState& ship, ShipState& room_ship, int room);
/// What is left of the control, 0 to 1.
double control_fraction(const ShipState& ship);
/// Changes the side of `c`.
void set_mind(CrewMember& c, ShipState& controller, bool on);
void release(ShipState& ship, int lock = LOCK);
void on_hacked(ShipState& ship, bool now_hacked);
void jump(ShipState& ship);
void ship_destroyed(ShipState& ship);
void tick(ShipState& ship, double seconds);
/// Carries out a queued choice.
void initiate(ShipState& ship);
void ai_update(ShipState& ship, bool hostile);
}
