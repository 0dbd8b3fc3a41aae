// How far somebody has come in a skill: its icon and a bar, which fills green up to the second level and then gold up to
// the third.
#pragma once

#include "core/vec2.h"

class Canvas;
class CrewMember;
enum class Skill;

namespace SkillBar {
/// `at`: the top left of the icon; the bar, `size` pixels large, stands beside it.
void draw(Canvas& canvas, const CrewMember& member, Skill skill, Vec2 at, Vec2 size);
/// `share`: of what the skill can reach, 0 to 1.
void draw(Canvas& canvas, double share, Skill skill, Vec2 at, Vec2 size);
/// Without a bar: its colour says how far they have come.
void draw_icon(Canvas& canvas, double share, Skill skill, Vec2 at);
}
