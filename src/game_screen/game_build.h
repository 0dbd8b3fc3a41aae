// Makes the pieces of the game screen, from back to front.
#pragma once

class GameScreen;

/// For what the run holds now, or for the scenario of a single battle. The screen must have no pieces yet.
void build_game(GameScreen& screen);
/// The panels of weapons and drones anew: the systems bar has moved their places, or they must be turned.
void build_armament(GameScreen& screen);
