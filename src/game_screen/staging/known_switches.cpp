#include "game_screen/staging/known_switches.h"

#include "core/log.h"
#include "game_screen/staging/battle_switches.h"
#include "game_screen/staging/run_switches.h"

#include <algorithm>

namespace {
/// Read outside the tables of battles and runs. A name that ends in "-" stands for all that begin with it.
constexpr std::string_view OTHERS[] = {
    // the program
    "--burst", "--data-setup", "--debug", "--demo-profile", "--device", "--device-", "--frame-scaling", "--hyperspace",
    "--input", "--log", "--mute", "--no-data-migration", "--no-mods", "--screenshot", "--set", "--sound-log",
    "--varn-dat", "--wait", "--window-filter", "--window-scale",
    // where it starts, and with what
    "--autobattle", "--autobattle-ui", "--boss-", "--calibrate-", "--difficulty", "--drones", "--enemy-drones",
    "--enemy-ship", "--hangar", "--hangar-", "--harmless-enemy", "--hit-at", "--last-stand", "--menu", "--menu-",
    "--name", "--player-chance", "--player-drones", "--player-ship", "--player-weapons", "--qol-", "--round-time",
    "--run", "--sandbox", "--seed", "--weapons",
    // its windows
    "--credits-scroll", "--event-hide", "--flagship-center", "--flagship-window", "--fold-layout", "--hud-scale",
    "--map-hover", "--pan", "--phone-layout", "--sector-desc", "--store-pointer", "--upgrade-select"};
}

bool is_known_switch(std::string_view argument) {
    const std::string_view name = argument.substr(0, argument.find_first_of("=@"));
    return is_battle_switch(argument) || is_run_switch(argument) ||
           std::any_of(std::begin(OTHERS), std::end(OTHERS), [&](std::string_view known) {
               return known.ends_with('-') ? name.starts_with(known) : name == known;
           });
}

void warn_of_unknown_switches(const std::vector<std::string>& arguments) {
    for (const std::string& argument : arguments) {
        if (is_known_switch(argument)) continue;
        if (argument.starts_with("--"))
            log_warning("%s: there is no such switch", argument);
        else
            log_warning("%s is not used: a data archive is named with --varn-dat=", argument);
    }
}
