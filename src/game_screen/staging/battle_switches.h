// The command line's hand in a battle: it stages one moment, takes a picture of it and ends the program.
#pragma once

#include <string_view>

class GameScreen;

/// To be called when all pieces are there.
void apply_battle_switches(GameScreen& screen);
bool is_battle_switch(std::string_view argument);
