#include "kit/anim_painter.h"

#include "core/numbers.h"
#include "engine/canvas.h"

#include <algorithm>

namespace {
constexpr double SHORTEST_LOOP = 0.01; // seconds; avoids a division by 0 for animations without a time
}

void draw_anim_frame(Canvas& canvas, const AnimPtr& anim, double progress, Vec2 center, const Color& tint) {
    if (!anim) return;
    const int shown = frame_index(progress, int(anim->frames.size()));
    if (shown < 0) return;
    const Rect& frame = anim->frames[size_t(shown)];
    canvas.region(anim->texture, Rect(center - frame.size / 2, frame.size), frame, tint);
}

void draw_frame_at(Canvas& canvas, const AnimPtr& anim, int frame, Vec2 corner, const Color& tint) {
    if (!anim || anim->frames.empty()) return;
    const Rect& cell = anim->frames[size_t(std::clamp(frame, 0, int(anim->frames.size()) - 1))];
    canvas.region(anim->texture, {corner, cell.size}, cell, tint);
}

void draw_strip_frame(Canvas& canvas, const TexturePtr& strip, int frame, int count, Vec2 corner, const Color& tint) {
    if (!strip) return;
    const Vec2 size(strip->size.x / count, strip->size.y);
    canvas.region(strip, {corner, size}, Rect({frame * size.x, 0}, size), tint);
}

int loop_frame_at(const Anim& anim, double seconds) {
    return loop_frame_index(seconds / std::max(anim.time, SHORTEST_LOOP), int(anim.frames.size()));
}
