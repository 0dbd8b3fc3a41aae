// Frames of animations on a canvas. A missing animation draws nothing.
#pragma once

#include "core/color.h"
#include "core/vec2.h"
#include "gamedata/animation.h"

class Canvas;

/// The frame at `progress`, 0 to 1, centred on a point.
void draw_anim_frame(Canvas& canvas, const AnimPtr& anim, double progress, Vec2 center, const Color& tint = WHITE);
/// The frame that a looping animation shows after `seconds`; -1 when it has none.
int loop_frame_at(const Anim& anim, double seconds);
