// The motions of one race.
#pragma once

#include "gamedata/animation.h"

#include <array>
#include <string_view>

/// In the order in which somebody turns around.
enum class Facing { RIGHT, UP, LEFT, DOWN };
Facing facing_of(std::string_view word);

struct CrewAnims {
    using EachWay = std::array<AnimPtr, 4>; // by `Facing`

    EachWay walk;
    EachWay type;
    EachWay shoot;
    EachWay fight_fire;
    AnimPtr repair;
    AnimPtr punch_up;
    AnimPtr punch_down;
    AnimPtr death;
    AnimPtr teleport;
    AnimPtr power_up; // of drones
    AnimPtr power_down;

    static CrewAnims of(std::string_view race);
};
