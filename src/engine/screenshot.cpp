#include "engine/screenshot.h"

#include "core/files.h"
#include "core/png.h"
#include "engine/frame_host.h"
#include "engine/timer.h"
#include "engine/tree.h"

#include <utility>

void take_screenshot(Node& scene, const std::string& path, double wait_seconds, std::function<void(bool)> done) {
    after(scene, wait_seconds, [&scene, path, done = std::move(done)] {
        scene.tree()->after_draw([&scene, life = scene.life(), path, done] {
            if (life.expired()) return;
            const Image picture = FrameHost::window_image(*scene.tree());
            done(!picture.empty() && write_file(path, encode_png(picture)));
        });
    });
}
