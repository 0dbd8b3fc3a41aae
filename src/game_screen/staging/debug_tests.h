// The menu with everything that a developer may try on a battle.
#pragma once

#include "kit/plain_menu.h"

#include <vector>

class GameScreen;

std::vector<PlainMenu::Item> test_items(GameScreen& screen);
