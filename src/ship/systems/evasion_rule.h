// The chance that a ship dodges.
#pragma once

#include <array>
#include <optional>

class Rng;

namespace EvasionRule {
inline constexpr std::array<int, 8> ENGINE_TABLE{5, 10, 15, 20, 25, 28, 31, 35}; // points by engine power
inline constexpr int CLOAK_BONUS = 60;

/// The crew's levels are those of `skill_bonus`.
int engine_dodge(int engine_power, int engine_crew);
/// Percent. `piloted` none: as `pilot_crew` says.
int dodge_factor(int engine_power, int engine_crew, int pilot_crew, int piloting_power, bool cloaked = false,
                 std::optional<bool> piloted = std::nullopt);
bool roll_dodge(int dodge, Rng& rng);
}
