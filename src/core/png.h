// PNG pictures: reading, writing, and their size without reading them.
#pragma once

#include "core/image.h"

#include <optional>
#include <string>
#include <string_view>

/// From the file's head alone; none when there is no such picture.
std::optional<Vec2i> png_size(const std::string& path);
/// Empty, with an error in the log, when the picture is broken or larger than any of ours; `name` is for that line.
Image decode_png(std::string_view bytes, std::string_view name);
/// Empty too when there is no such file, without a line in the log.
Image read_png(const std::string& path);
std::string encode_png(const Image& image);
