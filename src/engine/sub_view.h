// A window onto a world of its own: children are drawn on a transparent picture of the widget's size, seen through a
// camera, and that picture is laid on the frame. Layers below a sub-view lie on its picture, without the camera.
#pragma once

#include "engine/widget.h"

#include <optional>

/// Looks at a point of the world, which is shown in the middle of the view.
struct Camera {
    Vec2 position;       // pixels of the world
    Vec2 zoom{1, 1};     // pixels of the view for one of the world
    double rotation = 0; // radians by which the camera is turned; the world appears turned the other way
};

class SubView : public Widget {
  public:
    /// None: the world's origin is the top left corner of the view.
    std::optional<Camera> camera;
    /// How children's pictures are read unless they say otherwise. `sampling` is for the view's own picture.
    Sampling inner_sampling = Sampling::NEAREST;

    /// Keeps the picture only where the mask's alpha is at least 0.5; nothing shows outside the mask. The part `rect`
    /// of the mask, in its pixels, is stretched over the whole view. Without a texture the mask goes away.
    void set_mask(TexturePtr mask, const Rect& rect = {});
    const TexturePtr& mask() const { return mask_; }
    const Rect& mask_rect() const { return mask_rect_; }

    // Both follow the camera at once, not a frame later.
    /// From the world to the view's pixels.
    Transform world_transform() const;
    Vec2 to_world(Vec2 view_point) const { return world_transform().inverse() * view_point; }
    Vec2 to_view(Vec2 world_point) const { return world_transform() * world_point; }

    /// What is drawn on it, as of the last frame.
    Canvas& picture() { return picture_; }
    SubView* as_view() override { return this; }

  private:
    Canvas picture_;
    TexturePtr mask_;
    Rect mask_rect_;
};
