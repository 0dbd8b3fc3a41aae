// The menus over a battle, and the ways out of it.
#pragma once

#include <string_view>

class GameScreen;

/// Makes them, hidden.
void add_menus(GameScreen& screen);
/// Stops the battle and shows the pause menu.
void open_menu(GameScreen& screen);
/// The same with the options of mods, also over other windows.
void open_mod_options(GameScreen& screen);
/// What the player chose in the pause menu or at the end of a run: "continue", "options"; "reset" or "restart",
/// "mainmenu", "hangar"; "save" or "quit".
void obey_menu(GameScreen& screen, std::string_view command);
