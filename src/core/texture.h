// A picture known by its path and size. The simulation needs no more; pixels are decoded by the engine when something
// first draws it.
#pragma once

#include "core/image.h"
#include "core/vec2.h"

#include <memory>
#include <string>
#include <utility>

struct Texture {
    std::string path; // as asked for, below the data folder: "img/ship/door.png"
    std::string file; // where it lies on disk
    Vec2i size;
    std::shared_ptr<const Image> image; // only of pictures made in memory: font masks, composed icons
};

/// One object per path until the data is reloaded; none for a missing or broken picture.
using TexturePtr = std::shared_ptr<const Texture>;

/// A picture made in memory. `name` takes the place of the path in draw lists.
inline TexturePtr make_texture(std::string name, Image image) {
    auto texture = std::make_shared<Texture>();
    texture->path = std::move(name);
    texture->size = image.size;
    texture->image = std::make_shared<const Image>(std::move(image));
    return texture;
}
