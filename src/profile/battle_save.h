// A fight under way as a save holds it: shots, drones in flight, aimed weapons, hacking, mind control, teleports and the
// mind of the enemy's ship. The ships themselves are in `profile/ship_save.h`; a fight only names what is aboard.
//
//     saved = BattleSave::snapshot(fight, true);
//     ... both ships restored, in a new fight, and their drones powered ...
//     BattleSave::apply(new_fight, saved);
//
// Not kept: what everybody aboard is doing just now, which they find again within a step, and what is only to be seen.
#pragma once

#include "core/value.h"

class Combat;

namespace BattleSave {
/// `with_enemy`: the save holds the enemy's ship too. Else all that leads to it is left out.
Value snapshot(Combat& fight, bool with_enemy);
/// Whatever leads to nothing in this fight is left out; hacking and mind control without their ship end.
void apply(Combat& fight, const Value& saved);
}
