// What the skills of crew are worth, and how many points master one. Humans learn faster than all others.
#pragma once

#include "ship/crew/crew_member.h"

inline constexpr int SKILL_CAPS[SKILL_COUNT] = {30, 30, 110, 130, 36, 16};
inline constexpr int HUMAN_SKILL_CAPS[SKILL_COUNT] = {26, 26, 100, 116, 32, 14};

/// Points of evasion for pilots and engineers, a factor for all others. `level` 0: nobody is at work; 1 to 3: the skill
/// of who is.
double skill_bonus(Skill skill, int level);
