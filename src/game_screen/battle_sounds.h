// What goes on sounding while a battle is on screen.
#pragma once

class GameScreen;

/// The call for help of a ship without fuel. It also sounds over the map, where the battle stands still.
void update_distress_call(const GameScreen& screen);
/// Each frame in which the battle is shown.
void update_battle_sounds(const GameScreen& screen);
void stop_battle_sounds();
