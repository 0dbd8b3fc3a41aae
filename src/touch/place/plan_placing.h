// Puts a plan into effect: nothing else moves the widgets of the HUD on a touch screen.
#pragma once

#include "touch/plan/plan.h"

class GameScreen;

/// Before measuring: what stands elsewhere in some layouts goes back to its own place.
void prepare_hud(GameScreen& screen, LayoutKind kind);
void place_hud(GameScreen& screen, const Measures& now, const Plan& plan);
