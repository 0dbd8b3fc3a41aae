// The command line's hand in a battle: it stages one moment, takes a picture of it and ends the program.
#pragma once

class GameScreen;

/// To be called when all pieces are there.
void apply_battle_switches(GameScreen& screen);
