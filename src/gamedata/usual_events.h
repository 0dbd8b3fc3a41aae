// Runs ask the game data for some events by name: where voyages begin, what waits at quiet beacons, what the fleet does.
// A copy of the game may call them otherwise. Two things tell them all the same: nothing else in the data asks for them,
// and those that belong together begin alike, as EXIT and EXIT_FOG.
#pragma once

#include <map>
#include <string>

class EventDB;

/// Each name of the tuning file that the data lacks, with the event or list that will do.
std::map<std::string, std::string> usual_events(const EventDB& events);
