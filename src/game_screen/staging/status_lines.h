// A ship in one line of text, for the log of developers.
#pragma once

#include <string>

class ShipState;

/// Its weapons, and the power that they have.
std::string weapons_line(const ShipState& ship);
/// Its reactor and all systems that do something by themselves.
std::string systems_line(const ShipState& ship);
