#include "game_screen/fight_watch.h"

#include "battle/space.h"
#include "combat/combat.h"
#include "combat/fight_hooks.h"
#include "game_screen/game_screen.h"
#include "ship/ship_state.h"

namespace {
CombatEnd end_of(const GameScreen& screen) {
    if (screen.ship->is_destroyed()) return CombatEnd::PLAYER_DESTROYED;
    if (screen.enemy->is_destroyed()) return CombatEnd::DESTROYED;
    return screen.enemy->jumping || !screen.enemy_space->visible ? CombatEnd::ESCAPED : CombatEnd::PEACE;
}

/// On its way out, where it may still be shot down.
bool enemy_leaves(const GameScreen& screen) {
    return screen.enemy->jumping && !screen.enemy->is_destroyed() && screen.enemy_space->visible;
}
}

bool enemy_fights(const GameScreen& screen) {
    return screen.has_enemy && screen.enemy_space->visible && screen.enemy_hostile() && !screen.enemy->is_destroyed() &&
           !screen.enemy->jumping;
}

void FightWatch::look(GameScreen& screen, bool behind_window) {
    const bool fighting = enemy_fights(screen) && !screen.ship->is_destroyed();
    if (live_ && !fighting && !screen.ship->is_destroyed() && enemy_leaves(screen)) return;
    if (live_ && !fighting) return end(screen, end_of(screen));
    if (live_ || !fighting || behind_window) return;
    live_ = true;
    begin(screen);
}

/// Mods may stop the fight for the player. Where only the lost keyboard has stopped it, that is lifted for the call:
/// whoever is paused afterwards stays so when the player comes back.
void FightWatch::begin(GameScreen& screen) {
    bool& paused = screen.combat->paused;
    const bool away = paused && screen.pauses.has(PauseCause::FOCUS);
    if (away) paused = false;
    hooks().emit(combat_started, *screen.ship, *screen.enemy, *screen.combat);
    if (!away) return;
    if (paused) screen.pauses.forget(PauseCause::FOCUS);
    paused = true;
}

void FightWatch::leave(GameScreen& screen) {
    if (live_) end(screen, CombatEnd::LEFT);
}

void FightWatch::end(GameScreen& screen, CombatEnd how) {
    live_ = false;
    screen.lay_down_arms(); // or the next click would mean them, not the crew
    hooks().emit(combat_ended, *screen.ship, *screen.enemy, word(how));
}
