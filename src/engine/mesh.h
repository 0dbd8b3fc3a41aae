// Triangles under construction, in pixels of the target. Strokes and circles get soft edges half a pixel wide to either
// side, which fall on whole pixels as if they were sharp.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "engine/canvas.h"
#include "engine/gpu.h"

#include <span>
#include <vector>

class Mesh {
  public:
    bool empty() const { return indices_.empty(); }
    void clear();
    std::span<const Vertex> vertices() const { return vertices_; }
    std::span<const int> indices() const { return indices_; }

    /// `corners` and the corners of `uv` go around in the same direction from the top left.
    void quad(const Vec2 (&corners)[4], const Rect& uv, const Color& color);
    /// Here and below `uv` is meant on the page, not on the picture.
    void triangle(const Corner& a, const Corner& b, const Corner& c);
    void convex(std::span<const Corner> points);
    /// In one plain colour, read at the point `uv` of the texture.
    void stroke(std::span<const Vec2> path, bool closed, double width, Vec2 uv, const Color& color);
    /// `axes`: from the centre to its right and lower end.
    void ellipse(Vec2 center, Vec2 axis_x, Vec2 axis_y, Vec2 uv, const Color& color);

  private:
    int put(Vec2 at, Vec2 uv, const Rgba& color);
    void strip(int from, int to, int lanes);

    std::vector<Vertex> vertices_;
    std::vector<int> indices_;
};

Rgba premultiplied(const Color& color);
/// Cuts a polygon that does not cross itself into triangles, three indices each.
std::vector<int> triangulate(std::span<const Vec2> points);
