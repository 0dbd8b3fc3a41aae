// The hazards of beacons. The numbers of both enumerations are part of saved games.
#pragma once

/// Whom a planet's guns shoot at.
enum class HazardTarget { PLAYER = 0, ENEMY = 1, ALL = 2 };

/// The kinds of hazards at beacons. `PDS` are the guns of a planet or a fleet (planetary defence).
enum class Env { NONE = -1, ASTEROIDS = 1, SUN = 2, NEBULA = 3, STORM = 4, PULSAR = 5, PDS = 6 };
