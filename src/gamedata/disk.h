// Files and places on disk, until `core` has them.
#pragma once

#include "core/vec2.h"

#include <optional>
#include <string>
#include <string_view>

std::optional<std::string> read_file(const std::string& path);
/// Empty when the result would leave the root.
std::string safe_join(const std::string& root, std::string_view path);
std::optional<Vec2i> png_size(const std::string& path);
/// Holds the program's own `data` and `mods`.
std::string program_folder();
std::string executable_folder();
std::string user_folder();
