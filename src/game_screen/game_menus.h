// The menus over a battle.
#pragma once

class GameScreen;

/// The pause menu. There is none yet: the game goes back to the title at once.
void open_menu(GameScreen& screen);
