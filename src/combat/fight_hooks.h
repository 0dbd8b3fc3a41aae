// The fight as the player lives it: it begins when a hostile enemy stands before the ship and no window hides it.
#pragma once

#include "core/hooks.h"

#include <string_view>

class Combat;
class ShipState;

/// The player's ship and the enemy.
inline constexpr Event<ShipState&, ShipState&, Combat&> combat_started{"combat_started"};
/// How it ended: "destroyed", "player_destroyed", "escaped", "peace", or "left" when the player's ship went away.
inline constexpr Event<ShipState&, ShipState&, std::string_view> combat_ended{"combat_ended"};
