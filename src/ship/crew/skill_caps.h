// How many points master a skill. Humans learn faster than all others.
#pragma once

#include "ship/crew/crew_member.h"

inline constexpr int SKILL_CAPS[SKILL_COUNT] = {30, 30, 110, 130, 36, 16};
inline constexpr int HUMAN_SKILL_CAPS[SKILL_COUNT] = {26, 26, 100, 116, 32, 14};
