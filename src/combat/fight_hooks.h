// The fight as the player lives it: it begins when a hostile enemy stands before the ship and no window hides it.
#pragma once

#include "core/hooks.h"

#include <string_view>

class Combat;
class ShipState;

/// How it ended. `word` is the end's name for mods.
enum class CombatEnd {
    DESTROYED,
    PLAYER_DESTROYED,
    ESCAPED, // the enemy
    PEACE,
    LEFT, // the player's ship went away
};

constexpr std::string_view word(CombatEnd end) {
    switch (end) {
    case CombatEnd::DESTROYED: return "destroyed";
    case CombatEnd::PLAYER_DESTROYED: return "player_destroyed";
    case CombatEnd::ESCAPED: return "escaped";
    case CombatEnd::PEACE: return "peace";
    case CombatEnd::LEFT: return "left";
    }
    return "";
}

/// The player's ship and the enemy.
inline constexpr Event<ShipState&, ShipState&, Combat&> combat_started{"combat_started"};
/// With the word of a `CombatEnd`.
inline constexpr Event<ShipState&, ShipState&, std::string_view> combat_ended{"combat_ended"};
