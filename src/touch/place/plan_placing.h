// Puts a plan into effect. Nothing else moves the widgets of the HUD on a touch screen.
#pragma once

#include "touch/plan/plan.h"

class GameScreen;

/// Must be called before `measure`: returns the doors' button to its usual place, and the store button to the one that
/// this kind of layout uses.
void prepare_hud(GameScreen& screen, LayoutKind kind);
/// Moves and scales all pieces of the HUD.
void place_hud(GameScreen& screen, const Measures& measures, const Plan& plan);
