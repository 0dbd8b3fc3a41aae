// Frames of animations on a canvas. A missing animation draws nothing.
#pragma once

#include "core/color.h"
#include "core/vec2.h"
#include "gamedata/animation.h"

class Canvas;

/// The frame at `progress`, 0 to 1, centred on a point.
void draw_anim_frame(Canvas& canvas, const AnimPtr& anim, double progress, Vec2 center, const Color& tint = WHITE);
/// Frame number `frame`, or the last one before it that there is, with its top left corner at a point.
void draw_frame_at(Canvas& canvas, const AnimPtr& anim, int frame, Vec2 corner, const Color& tint = WHITE);
/// One of `count` frames that lie side by side in a picture without an animation of its own.
void draw_strip_frame(Canvas& canvas, const TexturePtr& strip, int frame, int count, Vec2 corner,
                      const Color& tint = WHITE);
/// The frame that a looping animation shows after `seconds`; -1 when it has none.
int loop_frame_at(const Anim& anim, double seconds);
