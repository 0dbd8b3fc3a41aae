// A picture of the game data, known by its path and the size in its header. The simulation needs no more; pixels are
// decoded by the engine when something first draws it.
#pragma once

#include "core/vec2.h"

#include <memory>
#include <string>

struct Texture {
    std::string path; // as asked for, below the data folder: "img/ship/door.png"
    std::string file; // where it lies on disk
    Vec2i size;
};

/// One object per path until the data is reloaded; none for a missing or broken picture.
using TexturePtr = std::shared_ptr<const Texture>;
