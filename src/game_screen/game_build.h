// Makes the pieces of the game screen, from back to front.
#pragma once

class GameScreen;

/// Creates all `GamePieces` for the run's current place and enemy, or for a single battle. To replace existing
/// ones, call `GameScreen::rebuild`.
void build_game(GameScreen& screen);
/// Creates the weapon and drone panels. Also replaces them, after the systems bar has moved them or a touch layout has
/// turned them.
void build_armament(GameScreen& screen);
