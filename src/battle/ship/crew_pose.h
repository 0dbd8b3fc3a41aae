// Which picture shows what somebody is doing.
#pragma once

#include "battle/ship/crew_anims.h"
#include "core/vec2.h"

class CrewMember;
class ShipState;
struct ShipFrame;

struct CrewPose {
    AnimPtr anim; // none: there is no art for it
    int frame = 0;
    bool fights_fire = false; // and stands in a cloud

    const Rect& source() const { return anim->frames[size_t(frame)]; }
};

CrewPose pose_of(const ShipFrame& frame, CrewMember& who, const CrewAnims& anims);
/// How somebody leaves or arrives by teleporter: 0 there, 1 gone; -1 for those who stay.
double teleport_progress(const ShipState& ship, const CrewMember& who);
/// Where they look on screen, in a view that shows the ship turned by `upright`.
Facing shown_facing(const CrewMember& who, double upright);
/// Two who fight on one spot stand a little apart.
Vec2 shown_position(const ShipState& ship, const CrewMember& who);
/// Mans a system whose power is on, and works at it.
bool is_typing(const ShipState& ship, const CrewMember& who);
