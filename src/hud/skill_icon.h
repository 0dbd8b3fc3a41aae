// The sign of a crew skill. Its colour says how far the skill has come: white, green from the first level, gold when
// there is no more to learn.
#pragma once

#include "core/color.h"
#include "core/vec2.h"

class Canvas;
enum class Skill;

/// Yellow, or a blue that colour-blind players can tell from green.
Color skill_gold();
/// `ratio`: 0.5 for the first level, 1 for the second. 26 px wide and high.
void draw_skill_icon(Canvas& canvas, Skill skill, double ratio, Vec2 at);
