// Where pictures lie on the graphics card. Small ones share pages, so that a whole battle is drawn in a few calls;
// large ones have a texture each. Smooth and sharp reading have pages of their own, because that is a property of a
// texture. Pixels are decoded when a picture is first asked for, and given back some time after the game dropped it; those
// of a texture of their own also when nothing has drawn it for a minute.
#pragma once

#include "core/texture.h"
#include "engine/gpu.h"

#include <memory>
#include <unordered_map>
#include <vector>

/// How a picture is going to be read.
enum class Reading : uint8_t {
    SHARP,
    SMOOTH,
    SHARP_PATTERN, // for repeating; a small picture then stands on the page many times
    SMOOTH_PATTERN,
    MASK, // only whether its alpha is at least 0.5
};

struct AtlasPiece {
    Gpu::TextureId texture = Gpu::WINDOW; // none: the picture cannot be read
    Vec2 page_size{1, 1};
    Rect area;           // pixels of the page that hold the picture
    Vec2i repeats{1, 1}; // how often it stands there side by side, for patterns

    /// A point of the picture (in its pixels) as a share of the page.
    Vec2 uv(Vec2 pixel) const { return {(area.pos.x + pixel.x) / page_size.x, (area.pos.y + pixel.y) / page_size.y}; }
};

class Atlas {
  public:
    explicit Atlas(Gpu& gpu);
    ~Atlas();

    const AtlasPiece& find(const TexturePtr& texture, Reading reading);
    /// A white spot, if possible on this texture, for plain colours.
    const AtlasPiece& white(Gpu::TextureId preferred);
    /// Once a frame, between drawings: gives back large pictures that were not drawn for a while and, when room was
    /// needed, that of pictures which nobody holds any more. `seconds` is the time of any clock.
    void tidy(double seconds);

  private:
    struct Shelf {
        int y, height, x; // x: where the next picture goes
    };
    struct Page {
        Gpu::TextureId texture;
        bool smooth;
        std::vector<Shelf> shelves;
        int bottom = 0;
        AtlasPiece white;
    };
    struct Entry {
        std::weak_ptr<const Texture> owner;
        AtlasPiece piece;
        bool own_texture = false;
        double drawn = 0; // seconds
    };
    using Table = std::unordered_map<const Texture*, Entry>;

    Entry place(const TexturePtr& texture, Reading reading);
    AtlasPiece put_on_page(const Image& padded, bool smooth);
    Page& add_page(bool smooth);
    bool find_room(Page& page, Vec2i size, Vec2i& at) const;
    void drop_pages();
    void drop_undrawn();

    Gpu& gpu_;
    int page_px_;
    std::vector<std::unique_ptr<Page>> pages_;
    Table tables_[5];        // by reading
    bool has_grown_ = false; // since the last `tidy`
    double now_ = 0;         // seconds
    double looked_ = 0;      // for undrawn pictures
};
