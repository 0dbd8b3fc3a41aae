// The chance that a ship dodges, and what the skill of its crew adds.
#pragma once

#include "ship/crew/crew_member.h"

#include <array>
#include <optional>

class Rng;

namespace EvasionRule {
inline constexpr std::array<int, 8> ENGINE_TABLE{5, 10, 15, 20, 25, 28, 31, 35}; // points by engine power
inline constexpr int CLOAK_BONUS = 60;

/// `level` 0: not manned; 1 to 3: the skill of who mans it.
double skill_bonus(Skill skill, int level);
int engine_dodge(int engine_power, int engine_crew);
/// Percent. `piloted` none: as `pilot_crew` says.
int dodge_factor(int engine_power, int engine_crew, int pilot_crew, int piloting_power, bool cloaked = false,
                 std::optional<bool> piloted = std::nullopt);
bool roll_dodge(int dodge, Rng& rng);
}
