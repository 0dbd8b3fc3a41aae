#include "combat/lockdown_rule.h"

namespace LockdownRule {
void lockdown_room(ShipState&, int, Vec2) {}
void tick(ShipState&, double) {}
int shard_frame(const LockdownShard&, int) { return 0; }
bool room_locked(const ShipState&, int) { return false; }
}
