// The crystal power: a room's doors are sealed, and crystals grow along its outline.
#pragma once

#include "ship/combat_records.h"

class ShipState;

namespace LockdownRule {
inline constexpr double DURATION = 12.0; // seconds, of the doors and of each shard
inline constexpr int DOOR_HEALTH = 50;
inline constexpr Vec2 SHARD_OFFSET{9, 14}; // px from a shard's position back to its picture's corner

/// The shards fly in from `origin`, in ship space.
void lockdown_room(ShipState& ship, int room, Vec2 origin);
void tick(ShipState& ship, double seconds);
int shard_frame(const LockdownShard& shard, int frames);
bool room_locked(const ShipState& ship, int room);
}
