// Sounds of the crew that follow what is seen: deaths, hand weapons, ion blasts.
#pragma once

class ShipState;

/// Once a frame. However much happened since, each member makes each sound once.
void play_crew_sounds(const ShipState& ship);
