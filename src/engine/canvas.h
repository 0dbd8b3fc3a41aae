// The surface that everything draws on. A canvas only writes down what was asked for; the renderer turns the finished
// list into pixels, and tests read the list instead.
//
//     void Door::draw(Canvas& canvas) {
//         canvas.image(sheet, {0, 0});                                       // at its own size
//         canvas.region(sheet, Rect(0, 0, 35, 35), Rect(35, 0, 35, 35));     // destination, then source in pixels
//         canvas.set_transform(Transform::make({17, 17}, PI / 2));           // relative to the drawing node
//         canvas.fill(Rect(-3, -10, 6, 20), color);
//         canvas.reset_transform();
//     }
//
// A missing picture (a null texture) draws nothing. Colours multiply with the tints of the node and its parents.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "core/texture.h"
#include "core/transform.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class SubView;

/// How a picture that is not drawn pixel by pixel is read: `INHERIT` leaves it to the parent.
enum class Sampling : uint8_t { INHERIT, NEAREST, LINEAR };

struct Mirror {
    bool x = false; // left becomes right
    bool y = false; // top becomes bottom
    bool operator==(const Mirror&) const = default;
};

/// A corner of a polygon. `uv` says where it lies on the texture: (0, 0) its top left, (1, 1) its bottom right; beyond
/// that the texture repeats.
struct Corner {
    Vec2 at;
    Color color;
    Vec2 uv;
};

enum class Shape : uint8_t { IMAGE, FILL, LINE, CIRCLE, POLYGON, VIEW };

/// One thing to draw, in the coordinates of `transform`.
struct DrawItem {
    Shape shape = Shape::IMAGE;
    Sampling sampling = Sampling::LINEAR;
    Mirror mirror;
    bool closed = false;           // LINE: from its last point back to the first
    bool alone = false;            // IMAGE: only clear pixels lie around `source`
    float width = 0;               // LINE: pixels, half of them on either side of the path
    uint32_t first = 0;            // LINE, POLYGON: where its corners begin
    uint32_t count = 0;            // and how many there are
    Color color;                   // with all tints; POLYGON: multiplies the corners' own
    Rect rect;                     // IMAGE, FILL, VIEW: what it covers; CIRCLE: the box around it
    Rect source;                   // IMAGE: pixels of the texture
    Transform transform;           // to the canvas
    TexturePtr texture;            // IMAGE, POLYGON
    std::shared_ptr<SubView> view; // VIEW

    /// The upright box around a rectangle-shaped item on the canvas.
    Rect box() const;
};

class Canvas {
  public:
    // Pictures.
    void image(const TexturePtr& texture, Vec2 at, const Color& tint = WHITE);
    void image(const TexturePtr& texture, const Rect& to, const Color& tint = WHITE, Mirror mirror = {});
    /// The part `from` of the texture (in its pixels), stretched over `to`. Nothing bleeds in from around it.
    void region(const TexturePtr& texture, const Rect& to, const Rect& from, const Color& tint = WHITE,
                Mirror mirror = {});
    /// The same for a part with only clear pixels around it, such as a letter: smoothed, its outermost pixels keep their
    /// full weight; at a whole multiple of its size all stay sharp.
    void lone_region(const TexturePtr& texture, const Rect& to, const Rect& from, const Color& tint = WHITE);

    // Filled shapes.
    void fill(const Rect& rect, const Color& color);
    void circle(Vec2 center, double radius, const Color& color);
    /// Convex or not, but not crossing itself.
    void polygon(std::span<const Vec2> points, const Color& color);
    void polygon(std::span<const Corner> corners, const TexturePtr& texture = nullptr);

    // Strokes, `width` pixels wide and centred on the path.
    void line(Vec2 from, Vec2 to, const Color& color, double width = 1);
    void polyline(std::span<const Vec2> points, const Color& color, double width = 1, bool closed = false);
    void outline(const Rect& rect, const Color& color, double width = 1);
    /// With 0 segments it is round.
    void ring(Vec2 center, double radius, const Color& color, double width = 1, int segments = 0);

    /// How pictures drawn next are read. It ends with the node's `draw`.
    void set_sampling(Sampling sampling) { sampling_ = sampling; }
    Sampling sampling() const { return sampling_; }

    // The transform from what is drawn next to the drawing node. It ends with the node's `draw`.
    void set_transform(const Transform& transform);
    void reset_transform() { set_transform(Transform{}); }
    const Transform& transform() const { return transform_; }

    // Reading what was drawn, in drawing order.
    const std::vector<DrawItem>& items() const { return items_; }
    std::span<const Corner> corners(const DrawItem& item) const { return {corners_.data() + item.first, item.count}; }

    // For whoever walks the tree: what the next node starts from.
    void begin(const Transform& to_canvas, const Color& tint, Sampling sampling);
    void view(SubView& sub_view, const Rect& to);
    void clear();

  private:
    DrawItem& put(Shape shape, const Color& color);
    DrawItem& put_path(Shape shape, std::span<const Vec2> points, const Color& color);

    std::vector<DrawItem> items_;
    std::vector<Corner> corners_;
    Transform base_;      // from the node to the canvas
    Transform transform_; // from what is drawn to the node
    Transform total_;
    Color tint_;
    Sampling sampling_ = Sampling::LINEAR;
};
