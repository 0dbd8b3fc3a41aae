// Other weapons and drones for a ship, as tests and developers want them. What the ship lacks to use them comes along.
#pragma once

#include <string>
#include <vector>

class ShipAI;
class ShipState;

/// As many as the ship has slots, powered as far as the reactor goes. Names that the game data lacks are left out.
void replace_weapons(ShipState& ship, const std::vector<std::string>& names);
/// A ship without a drone system gets one, if it has a place for it.
void replace_drones(ShipState& ship, const std::vector<std::string>& names);

// A harmless enemy.
void strip_armament(ShipState& ship);
/// It never boards.
void calm(ShipAI& ai);
