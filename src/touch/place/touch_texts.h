// What a touch screen says over the ships: why the fight is paused, and warnings where they can be read.
#pragma once

#include "touch/plan/plan.h"

class GameScreen;

void tell_pause(GameScreen& screen);
/// Intruders, and dangers that come closer, are told above the player's rooms.
void place_warnings(GameScreen& screen, const Measures& now, const Plan& plan);
