// What a beacon can hold against the ships at it. The numbers are those of saves.
#pragma once

/// Whom a planet's guns shoot at.
enum class HazardTarget { PLAYER = 0, ENEMY = 1, ALL = 2 };

enum class Env { NONE = -1, ASTEROIDS = 1, SUN = 2, NEBULA = 3, STORM = 4, PULSAR = 5, PDS = 6 };
