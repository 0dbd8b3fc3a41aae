// Hacking: a drone lands on one of the opponent's systems, and pulses turn that system against its ship.
#pragma once

#include "ship/answers.h"
#include "ship/combat_records.h"

class Drone;
class Rng;
class ShipState;
class SystemState;

namespace HackingRule {
inline constexpr int COOLDOWN_LOCKS = 4; // lock units of 5 s
inline constexpr const char* DRONE_BP = "DRONE_HACKING";

/// The ship's hacking system, or the stand-in of a debug hack, or none.
SystemState* system(ShipState& ship);
const SystemState* system(const ShipState& ship);
SystemState& ensure_virtual(ShipState& ship);
/// The ship's one hacking drone, made on first use.
Drone& drone(ShipState& ship);
bool functioning(const SystemState* system);
bool has_target(const ShipState& ship);
bool blocked(const ShipState& ship);
bool can_hack(const ShipState& ship);
bool button_active(const ShipState& ship);

/// Toggles the player's arming.
ArmAnswer arm(ShipState& ship);
/// Queues a launch at the opponent's system.
bool start_hacking(ShipState& ship, SystemState* target);
/// True when an armed click was used up.
bool room_clicked(ShipState& ship, int room);
int target_room(const ShipState& ship);

double pulse_seconds(int power);
bool can_pulse(const ShipState& ship);
bool pulsing(const ShipState& ship);
bool initiate_pulse(ShipState& ship);
/// What is left of the pulse, 0 to 1.
double pulse_fraction(const ShipState& ship);
void stop(ShipState& ship);
/// Launch, pulse and hack levels on the target.
void tick(ShipState& ship, double seconds);
/// What the hack levels of this ship's own systems do to it.
void update_ship(ShipState& ship);
bool any_hacked(const ShipState& ship);
Landing pick_landing(const ShipState& target, int room, Rng& rng);
void ai_update(ShipState& ship, Rng& rng);
}
