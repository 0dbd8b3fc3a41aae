#include "screen_record.h"

#include "core/format.h"
#include "core/hash.h"
#include "engine/canvas.h"
#include "engine/sub_view.h"
#include "engine/tree.h"
#include "gamedata/varn_data.h"

#include <cmath>

namespace {
/// The last part of a path. The paths of some pictures begin with the folder of the project.
std::string_view file_name(std::string_view path) { return path.substr(path.rfind('/') + 1); }

class Hash {
  public:
    explicit Hash(uint64_t start)
        : value(start) {}

    void add(uint64_t number) {
        value = (value ^ number) * 1099511628211ULL;
        value ^= value >> 32; // or high bits would never reach the low ones
    }
    void add(Vec2 point) {
        add(rounded_down(point.x, 16));
        add(rounded_down(point.y, 16));
    }
    void add(const Color& color) {
        for (const double part : {color.r, color.g, color.b, color.a}) add(rounded_down(part, 255));
    }
    void add(const Canvas& canvas) {
        for (const DrawItem& item : canvas.items()) add(canvas, item);
    }

    uint64_t value;

  private:
    /// Rounds to steps of 1 / `steps`, because computers may differ in the last digits. No step begins at a common
    /// number such as 0.5: one computer might round it up and another down.
    static uint64_t rounded_down(double number, double steps) {
        constexpr double BESIDE = 0.37;
        return uint64_t(int64_t(std::floor(number * steps + BESIDE)));
    }
    void add(const TexturePtr& texture) {
        if (texture) add(hash64(file_name(texture->path)));
    }
    void add(const Canvas& canvas, const DrawItem& item) {
        add(uint64_t(item.shape));
        add(uint64_t(item.sampling));
        for (const bool flag : {item.mirror.x, item.mirror.y, item.closed, item.isolated}) add(uint64_t(flag));
        add(item.texture);
        add(item.color);
        add(item.transform * item.rect.pos);
        add(item.transform * item.rect.end());
        add(item.source.pos);
        add(item.source.size);
        add(Vec2(item.width, item.count));
        for (const Corner& corner : canvas.corners(item)) {
            add(item.transform * corner.at);
            add(corner.color);
            add(corner.uv);
        }
        if (item.shape != Shape::VIEW) return;
        add(item.view->mask());
        add(item.view->mask_rect().pos);
        add(item.view->mask_rect().size);
        add(item.view->picture());
    }
};
}

void ScreenRecord::add(const std::string& window, const Tree& tree) {
    Window& entry = windows_[window.empty() ? "battle" : window];
    Hash hash(entry.hash);
    hash.add(tree.canvas());
    const double before = last_sound_;
    for (const SoundRequest& sound : varn_data().sounds().play_log()) {
        if (sound.t <= before) continue;
        hash.add(hash64(sound.name));
        last_sound_ = sound.t;
    }
    entry.hash = hash.value;
    ++entry.frames;
}

std::string ScreenRecord::text() const {
    std::string lines;
    for (const auto& [name, window] : windows_)
        lines += formatted("%-20s %6d frames  %016x\n", name, window.frames, window.hash);
    return lines;
}
