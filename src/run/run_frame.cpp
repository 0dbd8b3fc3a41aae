#include "run/run_frame.h"

#include "combat/combat.h"
#include "combat/hazard_rule.h"
#include "combat/ship_ai.h"
#include "run/combat_outcome.h"
#include "run/last_stand/flagship_fight.h"
#include "run/run_state.h"
#include "ship/ship_state.h"

namespace {
/// Tells the enemy's AI whether to fight, flee or call its boarders back. Before an escape it calls only saboteurs:
/// invaders fight to the death.
void inform_ai(ShipAI& ai, const Encounter& encounter) {
    const bool soon_gone = encounter.escaping && encounter.escape_timer < VarnDrive::ESCAPE_SECONDS;
    ai.hostile = encounter.hostile;
    ai.escaping = encounter.escaping;
    ai.boarders_return = encounter.surrendered || (soon_gone && ai.boarding_ai == ShipAI::SABOTAGE);
}

/// The ships that the hazard can hit: the player's, then the enemy's, or null if that one has blown up or fled.
HazardRule::Ships ships_in_hazard(const RunState& run, const Combat& combat) {
    HazardRule::Ships ships;
    for (const Fighter& fighter : combat.fighters) {
        const auto& ship = fighter.space->ship;
        const bool gone = !ship->is_player && (ship->destroyed_done() || (run.enemy && run.enemy->escaped));
        ships.push_back(gone ? nullptr : ship);
    }
    return ships;
}
}

RunEnd defeat(const Combat& combat, const ShipState& ship) {
    if (!combat.has_crew(PLAYERS)) return RunEnd::CREW_DEAD;
    return ship.destroyed_done() ? RunEnd::BLOWN_UP : RunEnd::NONE;
}

/// Advances what belongs to the run, not to the fight, and checks whether the fight or the run has ended.
CombatOutcome run_frame(RunState& run, Combat& combat, double seconds) {
    if (seconds > 0) {
        run.tick(seconds);
        if (run.hazard) run.hazard->tick(seconds, ships_in_hazard(run, combat), &combat);
    }
    CombatOutcome outcome = CombatOutcome::NONE;
    for (Fighter& fighter : combat.fighters) { // finds the enemy, if there is one
        if (fighter.ship().is_player || !fighter.ai || !run.enemy) continue;
        inform_ai(*fighter.ai, *run.enemy);
        outcome = run.check_combat(&fighter.ship(), seconds);
    }
    const RunEnd lost = defeat(combat, *run.ship);
    // A player whose ship or crew is lost after the flagship's destruction has still won.
    if (lost != RunEnd::NONE && !LastStand::already_won(run)) run.end_run(lost);
    return outcome;
}
