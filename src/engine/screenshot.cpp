#include "engine/screenshot.h"

#include "core/command_line.h"
#include "core/files.h"
#include "core/log.h"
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

void answer_screenshot_switch(Node& scene, double wait_seconds, std::function<std::string()> describe) {
    const auto given = command_line().value("--screenshot=");
    if (!given) return;
    const std::string path(*given);
    take_screenshot(scene, path, command_line().number("--wait=", wait_seconds),
                    [&scene, path, describe = std::move(describe)](bool written) {
                        if (written) log_info("screenshot: %s %s", path, describe());
                        scene.tree()->quit(written ? 0 : 1);
                    });
}
