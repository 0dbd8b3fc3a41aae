#include "ship/crew/skills.h"

#include <algorithm>

double skill_bonus(Skill skill, int level) {
    static constexpr double TABLE[SKILL_COUNT][4] = {
        {0, 5, 7, 10},       // pilot: evasion points
        {0, 5, 7, 10},       // engines: evasion points
        {1, 1.1, 1.2, 1.3},  // shields: recharge
        {1, 0.9, 0.85, 0.8}, // weapons: charge time
        {1, 1, 1.1, 1.2},    // repair
        {1, 1, 1.1, 1.2},    // combat
    };
    return TABLE[int(skill)][std::clamp(level, 0, 3)];
}
