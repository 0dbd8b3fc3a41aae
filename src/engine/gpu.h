// The little that drawing needs of a graphics library: textures, render targets and triangles. All colours are
// premultiplied with their alpha.
#pragma once

#include "core/image.h"
#include "core/rect.h"

#include <array>
#include <cstdint>
#include <span>

using Rgba = std::array<uint8_t, 4>;

struct Vertex {
    float x = 0; // pixels of the target
    float y = 0;
    Rgba color{};
    float u = 0; // 0 to 1 across the texture
    float v = 0;
};

enum class Blend : uint8_t {
    OVER, // lies on what is there
    KEEP, // leaves what is there as far as the new alpha reaches, and adds nothing
};

class Gpu {
  public:
    /// Names a texture; the window's own picture is 0.
    using TextureId = int;
    static constexpr TextureId WINDOW = 0;

    virtual ~Gpu() = default;
    /// The largest width and height of a texture.
    virtual int largest_texture() const = 0;
    virtual TextureId make_texture(Vec2i size, bool smooth, bool is_target) = 0;
    virtual void free_texture(TextureId texture) = 0;
    virtual void upload(TextureId texture, Vec2i at, const Image& premultiplied) = 0;
    /// What comes next is drawn there, on a clear (the window: black) ground.
    virtual void start(TextureId target) = 0;
    /// Draws only inside this part of the target.
    virtual void clip(const Recti& rect) = 0;
    virtual void triangles(TextureId texture, Blend blend, std::span<const Vertex> vertices,
                           std::span<const int> indices) = 0;
};
