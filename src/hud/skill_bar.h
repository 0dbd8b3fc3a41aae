// Draws a crew member's progress in a skill: an icon and a bar, which fills with green up to level 2 and then with gold
// up to level 3.
#pragma once

#include "core/vec2.h"

class Canvas;
class CrewMember;
enum class Skill;

namespace SkillBar {
/// Draws the icon with its top left at `at`, and to the right of it a bar of `size` pixels.
void draw(Canvas& canvas, const CrewMember& member, Skill skill, Vec2 at, Vec2 size);
/// Draws icon and bar for a given progress. `share`: the progress as a share of the skill's maximum, 0 to 1.
void draw(Canvas& canvas, double share, Skill skill, Vec2 at, Vec2 size);
/// Draws only the icon. `share`: the progress as a share of the skill's maximum, 0 to 1; it decides the icon's colour.
void draw_icon(Canvas& canvas, double share, Skill skill, Vec2 at);
}
