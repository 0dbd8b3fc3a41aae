// Runs ask the game data for some events and sectors by name. A copy of the game may call them otherwise: then what has
// the right form stands in.
#pragma once

#include <string>
#include <vector>

class EventDB;
struct SecretWay;

/// The files below "data/" that hold events, in the order in which they are read: those of the tuning file, or whatever
/// the game data has when one of them is missing.
std::vector<std::string> find_event_files();
/// Gives each name of the tuning file that the data lacks to an event or sector that will do. One line of the log tells
/// which.
void fill_missing_names(EventDB& events);
/// That of the tuning file, or what the data has in its place.
SecretWay find_secret_way(const EventDB& events);
/// The title of the sector where runs begin.
std::string first_sector_name(const EventDB& events);
/// The blueprint list of ship templates that name none: if the data lacks the usual one, that of most others.
std::string default_fleet(const EventDB& events);
