#include "ship/crew/race_numbers.h"

const RaceNumbers& race_numbers(std::string_view race) {
    static constexpr RaceNumbers HUMAN;
    static constexpr struct {
        std::string_view race;
        RaceNumbers numbers;
    } OTHERS[] = {
        // only what differs from humans
        {"engi", {.repair = 2, .damage = 0.5}},
        {"mantis", {.speed = 1.2, .repair = 0.5, .damage = 1.5}},
        {"rock", {.hp = 150, .speed = 0.5, .fire = 2, .burns = false}},
        {"crystal", {.hp = 125, .speed = 0.8, .fire = 1, .suffocation = 0.5, .seals_rooms = true}},
        {"energy", {.hp = 70}},
        {"ghost", {.hp = 50}},
        {"slug", {.telepathic = true}},
        {"anaerobic", {.speed = 0.85, .breathes = false}},
    };
    for (const auto& other : OTHERS)
        if (other.race == race) return other.numbers;
    return HUMAN;
}
