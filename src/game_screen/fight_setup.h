// Who meets whom: the ship of a run and what its beacon holds, or two ships of the scenario.
#pragma once

#include "combat/ship_space.h"

class GameScreen;

struct Sides {
    SpacePtr player;
    SpacePtr enemy;
};

/// Makes the fight with both ships. In a run the player's ship is the run's own.
Sides set_up_fight(GameScreen& screen);
