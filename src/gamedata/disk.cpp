#include "gamedata/disk.h"

#include "core/byte_order.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

std::optional<std::string> read_file(const std::string& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    return file ? std::optional(std::move(text).str()) : std::nullopt;
}

std::string safe_join(const std::string& root, std::string_view path) {
    const fs::path inside = fs::path(path).lexically_normal();
    if (inside.is_absolute() || inside.empty() || *inside.begin() == ".." || path.find('\0') != path.npos) return "";
    return (fs::path(root) / inside).string();
}

std::optional<Vec2i> png_size(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    char head[24] = {};
    if (!file.read(head, sizeof head) || std::string_view(head, 8) != "\x89PNG\r\n\x1a\n") return std::nullopt;
    const auto* bytes = reinterpret_cast<const uint8_t*>(head);
    const Vec2i size(int(be32(bytes + 16)), int(be32(bytes + 20)));
    return size.x > 0 && size.y > 0 ? std::optional(size) : std::nullopt;
}

std::string executable_folder() {
    std::error_code error;
    return fs::read_symlink("/proc/self/exe", error).parent_path().string();
}

std::string program_folder() {
    for (fs::path folder = executable_folder(); folder.has_relative_path(); folder = folder.parent_path())
        if (fs::exists(folder / "data/run_tuning.json")) return folder.string();
    return ".";
}

std::string user_folder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return (data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share") + "/ombrel";
}
