// Sounds of the crew that follow what is seen: deaths, hand weapons, ion blasts.
#pragma once

class ShipState;

/// Once a frame. However much happened since, each member makes each sound once: what was heard is marked in the ship.
void play_crew_sounds(ShipState& ship);
