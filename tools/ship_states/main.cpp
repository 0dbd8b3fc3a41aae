// Draws pictures to look at while changing how ships, the HUD and windows are drawn; see `HELP`.

#include "battle/ship_view.h"
#include "core/command_line.h"
#include "core/files.h"
#include "core/png.h"
#include "core/random.h"
#include "core/services.h"
#include "engine/frame_host.h"
#include "engine/tree.h"
#include "engine/window.h"
#include "gamedata/varn_data.h"
#include "hud_scenes.h"
#include "ship/crew/crew_identity.h"
#include "ship_states.h"

#include <cstdio>
#include <optional>

namespace {
constexpr const char* HELP = R"(ship_states --out=FOLDER [--only=PART_OF_A_NAME]

Draws single ships in staged states (on fire, cloaked, breaking apart), the pieces of the combat HUD and full windows of a
run into PNG files, each by itself:

    export SDL_VIDEODRIVER=offscreen VARN_DATA=sample/varn-data
    build/release/ship_states --out=/tmp/ships --only=fire
)";

Staged play(Tree& tree, const ShipScene& scene) {
    Staged staged(tree, scene);
    scene.set_up(staged);
    return staged;
}

HudStage play(Tree& tree, const HudScene& scene) {
    HudStage stage(tree);
    scene.set_up(stage);
    return stage;
}

/// Draws a scene into a PNG file named after it. Returns false if the file could not be written.
template <class Scene> bool draw(Window& window, const Scene& scene, const std::string& folder) {
    // Each scene starts with the same random numbers, so that it looks the same whatever was drawn before.
    CrewIdentity::rng().set_seed(1);
    global_rng().set_seed(1);
    Tree tree(window);
    const auto played = play(tree, scene);
    const std::string path = folder + "/" + scene.name + ".png";
    const Image picture = FrameHost::window_image(tree);
    const bool written = !picture.empty() && write_file(path, encode_png(picture));
    std::printf("%s %s\n", written ? "drew" : "could not write", path.c_str());
    return written;
}
}

int main(int count, char** args) {
    Services services;
    services.make<CommandLine>(count, args);
    const std::optional<std::string_view> out = command_line().value("--out=");
    if (!out || out->empty() || command_line().has("--help")) {
        std::fputs(HELP, stdout);
        return command_line().has("--help") ? 0 : 1;
    }
    const auto window = open_window("Ship states");
    if (!window || varn_data().root().empty()) return 1;
    const std::string folder(*out);
    const std::string_view only = command_line().value("--only=").value_or("");
    bool all_drawn = true;
    const auto draw_all = [&](const auto& scenes) {
        for (const auto& scene : scenes)
            if (std::string_view(scene.name).find(only) != std::string_view::npos)
                all_drawn &= draw(*window, scene, folder);
    };
    draw_all(SHIP_STATES);
    draw_all(HUD_SCENES);
    draw_all(STATUS_SCENES);
    draw_all(CREW_SCENES);
    draw_all(ARMAMENT_SCENES);
    draw_all(WINDOW_SCENES);
    return all_drawn ? 0 : 1;
}
