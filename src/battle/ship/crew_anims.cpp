#include "battle/ship/crew_anims.h"

#include "gamedata/varn_data.h"

#include <string>

namespace {
constexpr std::string_view FACINGS[] = {"right", "up", "left", "down"};
}

Facing facing_of(std::string_view word) {
    for (int i = 0; i < 4; ++i)
        if (FACINGS[i] == word) return Facing(i);
    return Facing::DOWN;
}

CrewAnims CrewAnims::of(std::string_view race) {
    const std::string body = std::string(race == "ghost" ? "human" : race) + "_"; // ghosts are pale humans
    const auto one = [&](std::string_view motion) { return varn_data().anim(body + std::string(motion)); };
    const auto each_way = [&](std::string_view motion) {
        EachWay anims;
        for (size_t i = 0; i < anims.size(); ++i) anims[i] = one(std::string(motion) + "_" + std::string(FACINGS[i]));
        return anims;
    };
    return {.walk = each_way("walk"),
            .type = each_way("type"),
            .shoot = each_way("shoot"),
            .fight_fire = each_way("fire"),
            .repair = one("repair"),
            .punch_up = one("punch_up"),
            .punch_down = one("punch_down"),
            .death = race == "ghost" ? varn_data().anim("ghost_death") : one("death_right"),
            .teleport = one("teleport"),
            .power_up = one("power_up"),
            .power_down = one("power_down")};
}
