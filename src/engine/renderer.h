// Turns finished canvases into as few calls to the graphics library as it can.
#pragma once

#include "engine/atlas.h"
#include "engine/canvas.h"
#include "engine/gpu.h"
#include "engine/mesh.h"

#include <map>
#include <vector>

class Renderer {
  public:
    explicit Renderer(Gpu& gpu);
    ~Renderer();

    /// Draws the canvas into the window. Only its rectangle from (0, 0) to `canvas_size` shows.
    void draw(const Canvas& canvas, const Transform& to_window, Vec2 canvas_size);

  private:
    /// A picture that sub-views are drawn on; kept for the next frame.
    struct Target {
        Gpu::TextureId texture;
        Vec2i size;
        bool smooth;
        int last_used;
    };

    void draw_views(const Canvas& canvas);
    void draw_mask(const SubView& view);
    Gpu::TextureId target(Vec2i size, bool smooth);
    void free_old_targets();

    void draw_items(const Canvas& canvas, const Transform& to_target);
    void draw_image(const DrawItem& item);
    void draw_view(const DrawItem& item);
    void draw_line(const Canvas& canvas, const DrawItem& item);
    void draw_polygon(const Canvas& canvas, const DrawItem& item);
    void draw_pattern(std::span<const Corner> triangle, const AtlasPiece& piece);
    /// Has plain colours ready; answers where on the texture white is.
    Vec2 use_white();
    void use(Gpu::TextureId texture, Blend blend);
    void flush();

    Gpu& gpu_;
    Atlas atlas_;
    Mesh mesh_;
    Gpu::TextureId texture_ = Gpu::WINDOW; // of the triangles that wait in the mesh
    Blend blend_ = Blend::OVER;
    Transform to_target_;
    std::vector<Target> targets_;
    std::map<const SubView*, Gpu::TextureId> pictures_; // of this frame
    int frame_ = 0;
};
