// Lays the HUD of touch screens out for every ship on every kind of device, and looks whether a finger can hit all of it:
//
//     build/release/layout_survey [--ship=PLAYER_SHIP_HARD] [--canvas=1280x800]
//
// It ends with 1 when two controls meet, one leaves the canvas or lies on a room, or a ship finds no place.

#include "core/command_line.h"
#include "core/format.h"
#include "core/log.h"
#include "core/services.h"
#include "gamedata/player_ships.h"
#include "gamedata/varn_data.h"
#include "kit/input_mode.h"
#include "profile/game_options.h"
#include "support/stage.h"
#include "survey_screen.h"

#include <cstdio>
#include <cstdlib>
#include <vector>

namespace {
/// How the player wants the layouts to be. Only a switch leads to the last.
struct Taste {
    const char* name;
    const char* phone;
    const char* fold;
    std::vector<std::string> switches;
};
const Taste TASTES[] = {{"usual", "column", "split", {}},
                        {"sliding", "pan", "pan", {}},
                        {"edges", "column", "split", {"--fold-layout=edges"}}};

constexpr Vec2i CANVASES[] = {{1280, 720}, {1440, 720}, {1560, 720}, {1598, 720}, {1766, 720},
                              {1280, 760}, {1280, 800}, {1280, 960}, {1280, 1099}};

bool wanted(std::string_view prefix, std::string_view value) {
    const auto only = command_line().value(prefix);
    return !only || *only == value;
}

std::vector<std::string> player_ships() {
    std::vector<std::string> ships;
    for (int ship = 0; ship < int(SHIP_BLUEPRINTS.size()); ++ship)
        for (int type = 0; type < ship_layouts(ship); ++type)
            if (layout_exists(ship, type)) ships.push_back(blueprint_of(ship, type));
    return ships;
}

struct Survey {
    int layouts = 0;
    int faulty = 0;

    void look(const SurveyBattle& battle, const Taste& taste) {
        FakeWindow window;
        SurveyScreen screen(window, battle);
        for (const Vec2i canvas : CANVASES) {
            const std::string size = formatted("%dx%d", canvas.x, canvas.y);
            if (!wanted("--canvas=", size)) continue;
            for (const bool enemy : {true, false}) {
                screen.show(canvas, enemy);
                const std::vector<std::string> faults = screen.faults();
                ++layouts;
                if (faults.empty()) continue;
                ++faulty;
                std::printf("%s %s %s%s, %s:\n", taste.name, size.c_str(), battle.ship.c_str(),
                            battle.loaded ? " loaded" : "", enemy ? battle.enemy.c_str() : "no enemy");
                for (const std::string& fault : faults) std::printf("    %s\n", fault.c_str());
            }
        }
    }
};
}

int main(int count, char** args) {
    setenv("VARN_DATA", "sample/varn-data", 0);
    Services services;
    services.make<CommandLine>(count, args);
    const std::vector<std::string> given = command_line().args();
    Survey survey;
    for (const Taste& taste : TASTES) {
        if (!wanted("--taste=", taste.name)) continue;
        Services own;
        std::vector<std::string> switches = given;
        switches.insert(switches.end(), taste.switches.begin(), taste.switches.end());
        command_line().set(switches);
        set_input_mode(InputMode::TOUCH);
        game_options().phone_layout = taste.phone;
        game_options().fold_layout = taste.fold;
        const LogCapture quiet;
        for (const std::string& ship : player_ships()) {
            if (!wanted("--ship=", ship)) continue;
            for (const bool loaded : {false, true})
                for (const char* enemy : {"REBEL_FAT", "BOSS_1_NORMAL"}) survey.look({ship, loaded, enemy}, taste);
        }
    }
    std::printf("%d layouts, %d faulty\n", survey.layouts, survey.faulty);
    return survey.layouts == 0 || survey.faulty > 0;
}
