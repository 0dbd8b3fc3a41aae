#include "kit/window_frame.h"

#include "core/png.h"
#include "core/services.h"
#include "engine/canvas.h"
#include "kit/hud_draw.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {
constexpr double MASK_INSET = 11; // pixels from the outer box to the plate
constexpr double CHAMFER = 11;
constexpr Recti TILE_PART{27, 28, 10, 17}; // of the picture, repeated over the plate
constexpr double PAD_TO_TILE = 7;          // pixels from the outer box to the first tile
constexpr Color PLAIN_PLATE = Color::bytes(40, 44, 50);

std::array<Vec2, 8> plate_corners(const Rect& plate) {
    const Vec2 a = plate.pos, b = plate.end();
    return {{{a.x + CHAMFER, a.y},
             {b.x - CHAMFER, a.y},
             {b.x, a.y + CHAMFER},
             {b.x, b.y - CHAMFER},
             {b.x - CHAMFER, b.y},
             {a.x + CHAMFER, b.y},
             {a.x, b.y - CHAMFER},
             {a.x, a.y + CHAMFER}}};
}

/// Stretches the two middle pixels of the picture each way; the middle itself stays open.
void draw_nine_patch(Canvas& canvas, const TexturePtr& picture, const Rect& box) {
    const double w = picture->size.x, h = picture->size.y;
    const double xs[] = {0, std::floor(w / 2) - 1, std::floor(w / 2) + 1, w};
    const double ys[] = {0, std::floor(h / 2) - 1, std::floor(h / 2) + 1, h};
    const double to_x[] = {box.pos.x, box.pos.x + xs[1], box.end().x - (w - xs[2]), box.end().x};
    const double to_y[] = {box.pos.y, box.pos.y + ys[1], box.end().y - (h - ys[2]), box.end().y};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (row == 1 && column == 1) continue;
            canvas.region(picture,
                          {to_x[column], to_y[row], to_x[column + 1] - to_x[column], to_y[row + 1] - to_y[row]},
                          {xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]});
        }
}

/// The part of the picture that repeats over the plate, as a picture of its own.
class PlateTile {
  public:
    const TexturePtr& texture() {
        if (!texture_)
            if (const TexturePtr base = HudDraw::tex("window_base.png")) cut(read_png(base->file));
        return texture_;
    }

  private:
    void cut(const Image& base) {
        if (base.size.x < TILE_PART.end().x || base.size.y < TILE_PART.end().y) return;
        Image tile(TILE_PART.size);
        for (int y = 0; y < tile.size.y; ++y)
            std::copy_n(base.at(TILE_PART.pos.x, TILE_PART.pos.y + y), tile.size.x * 4, tile.at(0, y));
        texture_ = make_texture("window_base.png, its tile", std::move(tile));
    }

    TexturePtr texture_;
};

void draw_plate(Canvas& canvas, const Rect& outer, const std::array<Vec2, 8>& corners) {
    const TexturePtr& tile = service<PlateTile>().texture();
    if (!tile) return canvas.polygon(corners, PLAIN_PLATE);
    const Vec2 first = outer.pos + Vec2(PAD_TO_TILE, 0);
    std::array<Corner, 8> textured;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 from_first = corners[i] - first;
        textured[i] = {corners[i], WHITE, {from_first.x / TILE_PART.size.x, from_first.y / TILE_PART.size.y}};
    }
    canvas.polygon(textured, tile);
}
}

void WindowFrame::draw(Canvas& canvas, const Rect& rect) {
    const Rect outer = rect.grown(PAD);
    const std::array<Vec2, 8> corners = plate_corners(outer.grown(-MASK_INSET));
    draw_plate(canvas, outer, corners);
    if (const TexturePtr outline = HudDraw::tex("window_outline.png")) return draw_nine_patch(canvas, outline, outer);
    canvas.polyline(corners, HudLayout::BUTTON_ON, 3, true);
}

void WindowFrame::draw_outline(Canvas& canvas, const Rect& rect) {
    if (const TexturePtr outline = HudDraw::tex("window_outline.png"))
        return draw_nine_patch(canvas, outline, rect.grown(PAD));
    canvas.outline(rect, HudLayout::BUTTON_ON, 3);
}
