// A frame for boxes of any size: the corners of a picture keep theirs, what lies between fills the rest.
#pragma once

#include "core/rect.h"
#include "core/texture.h"

class Canvas;

struct NinePatch {
    TexturePtr picture;
    Rect part;            // of the picture, in its pixels
    Rect middle;          // of the part, in the same pixels: what lies around it are the corners and edges
    bool repeats = false; // a whole number of times, each a little squeezed or stretched; otherwise one is stretched
    bool hollow = false;  // the middle is not drawn

    void draw(Canvas& canvas, const Rect& box) const;
};
