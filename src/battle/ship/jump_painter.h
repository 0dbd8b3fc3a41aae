// The jump away from a beacon: the hull fades while a glare crosses it. Backwards, it is an arrival.
#pragma once

#include "core/rect.h"
#include "core/texture.h"

class HullPainter;
struct ShipFrame;

class JumpPainter {
  public:
    JumpPainter();

    void draw(const ShipFrame& frame, const HullPainter& hull, double jump_time) const;
    /// Only the glare, at a progress of 0 to 1.
    void glare(const ShipFrame& frame, Vec2i hull_size, double progress) const;

    /// 0 before the hull begins to fade, 1 once it is gone. `jump_time` in seconds, see `ShipView`.
    static double jump_progress(double jump_time);
    /// Where the glare lies, from the hull's corner; of size 0 before and after.
    static Rect jump_glare(double progress, Vec2i hull_size, bool player);

  private:
    TexturePtr star_;
};
