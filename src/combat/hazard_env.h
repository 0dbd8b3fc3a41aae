// What a beacon can hold against the ships at it. The numbers are those of saves.
#pragma once

enum class Env { NONE = -1, ASTEROIDS = 1, SUN = 2, NEBULA = 3, STORM = 4, PULSAR = 5, PDS = 6 };
