// What becomes of a fight. `word` is the outcome's name for hooks, and in the ship's data for the event that tells of it.
#pragma once

#include <string_view>

enum class CombatOutcome {
    NONE, // it goes on
    DESTROYED,
    DEAD_CREW,
    SURRENDER, // offered
    ESCAPE,    // begun
    GOT_AWAY,
    // The flagship.
    AUTOMATED,    // without crew it flies itself
    BOSS_ESCAPED, // for its next stage
    BOSS_STALEMATE,
    BOSS_DESTROYED,
};

constexpr std::string_view word(CombatOutcome outcome) {
    switch (outcome) {
    case CombatOutcome::NONE: return "";
    case CombatOutcome::DESTROYED: return "destroyed";
    case CombatOutcome::DEAD_CREW: return "deadCrew";
    case CombatOutcome::SURRENDER: return "surrender";
    case CombatOutcome::ESCAPE: return "escape";
    case CombatOutcome::GOT_AWAY: return "gotaway";
    case CombatOutcome::AUTOMATED: return "automated";
    case CombatOutcome::BOSS_ESCAPED: return "boss_escaped";
    case CombatOutcome::BOSS_STALEMATE: return "boss_stalemate";
    case CombatOutcome::BOSS_DESTROYED: return "boss_destroyed";
    }
    return "";
}
