// Draws single ships in staged states (on fire, cloaked, breaking apart) into PNG files, to look at while changing how
// they are drawn:
//
//     export SDL_VIDEODRIVER=offscreen VARN_DATA=sample/varn-data
//     build/release/ship_states --out=/tmp/ships [--only=fire]

#include "battle/ship_view.h"
#include "core/command_line.h"
#include "core/files.h"
#include "core/png.h"
#include "core/services.h"
#include "engine/frame_host.h"
#include "engine/tree.h"
#include "engine/window.h"
#include "gamedata/varn_data.h"
#include "ship_states.h"

#include <cstdio>

namespace {
/// The ship in the middle, large enough to judge details.
bool draw(Window& window, const ShipScene& scene, const std::string& folder) {
    Tree tree(window);
    Staged staged(tree, scene);
    scene.happens(staged);
    const Image picture = FrameHost::window_image(tree);
    const std::string path = folder + "/" + scene.name + ".png";
    const bool written = !picture.empty() && write_file(path, encode_png(picture));
    std::printf("%s %s\n", written ? "drew" : "could not write", path.c_str());
    return written;
}
}

int main(int count, char** args) {
    Services services;
    services.make<CommandLine>(count, args);
    const auto window = open_window("Ship states");
    if (!window || varn_data().root().empty()) return 1;
    const std::string folder(command_line().value("--out=").value_or("ship_states"));
    const std::string_view only = command_line().value("--only=").value_or("");
    bool all = true;
    for (const ShipScene& scene : SHIP_STATES)
        if (std::string_view(scene.name).find(only) != std::string_view::npos) all &= draw(*window, scene, folder);
    return all ? 0 : 1;
}
