// What stands where a plan has left room. Scenes that slide leave none.
#pragma once

#include "touch/plan/plan.h"

/// The buttons for stations and doors lie on the enemy's window. Where he has a room below one, whoever aims at it would
/// press that: all of them go elsewhere.
void free_enemy_rooms(const Measures& now, Plan& plan);
/// What the pause is for is told where it covers no control, and no room if that is possible. It is larger where that
/// does not move it far.
void place_pause_text(const Measures& now, Plan& plan);
/// The developers' small button stays in the upper right corner, or goes as near to it as it covers nothing.
void place_debug_button(const Measures& now, Plan& plan);
