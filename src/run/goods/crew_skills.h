// The skills with which somebody joins the crew, from a store or by an event.
#pragma once

#include "core/ordered_map.h"

#include <string>

class CrewMember;
class Rng;

using SkillLevels =
    OrderedMap<std::string, int>; // by the skill's name: 0 untrained, 1 half way, 2 all there is to learn

/// Two skills at most. The sector's level counts from 0.
SkillLevels random_skills(int sector_level, Rng& rng);
/// Skills that are not named stay as they are.
void set_crew_skills(CrewMember& who, const SkillLevels& levels);
