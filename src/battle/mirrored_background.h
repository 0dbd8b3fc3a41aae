// Fills the parts of a wide or tall window that lie outside the 1280x720 frame: with copies of the frame's background,
// mirrored so that the edges fit, and darker towards the window's edge.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "core/texture.h"
#include "engine/widget.h"

#include <functional>
#include <vector>

/// Something on a picture that must not appear again in its mirrored copies, such as the game's name. There it is
/// covered with another part of the picture.
struct HiddenPart {
    Rect hide;  // the part that must not appear, in pixels of the picture
    Rect clean; // the part that covers it, in pixels of the picture
};

/// A picture to fill a window with.
struct MirrorPicture {
    TexturePtr texture;
    std::vector<HiddenPart> hide; // parts that the mirrored copies must not show
};

/// A background picture that fills the whole window.
class MirroredBackground : public Widget {
  public:
    MirroredBackground() { mouse = Mouse::IGNORE; }

    /// Fills `area` with copies of a picture: one in `frame`, and mirrored ones of the same size around it.
    static void draw_mirrored(Canvas& canvas, const MirrorPicture& picture, const Rect& frame, const Rect& area,
                              const Color& tint = WHITE);

    void draw(Canvas& canvas) override;

    TexturePtr texture;
    Color picture_tint;
};

/// Fills the window around a screen that covers only the 1280x720 frame. Calls `ask` each frame for the picture to use.
class FrameFill : public Widget {
  public:
    explicit FrameFill(std::function<MirrorPicture()> ask);

    void draw(Canvas& canvas) override;

  private:
    std::function<MirrorPicture()> ask_;
};
