#include "title/screenshot_switch.h"

#include "core/command_line.h"
#include "core/log.h"
#include "engine/screenshot.h"
#include "engine/tree.h"

#include <string>

void answer_screenshot_switch(Node& scene, std::string_view screen) {
    const auto path = command_line().value("--screenshot=");
    if (!path) return;
    take_screenshot(scene, std::string(*path), command_line().number("--wait=", 1.0),
                    [&scene, path = std::string(*path), screen = std::string(screen)](bool written) {
                        if (written) log_info("screenshot: %s  screen=%s", path, screen);
                        scene.tree()->quit(written ? 0 : 1);
                    });
}
