#include "ombrel/usage.h"

#include "core/command_line.h"
#include "core/files.h"

#include <cstdio>

namespace {
constexpr const char* USAGE = R"(Usage: ombrel [SWITCHES]

  --varn-dat=FILE   play with your own copy of VARN: unpacks its archive varn.dat, once
  --data-setup      choose that archive with the mouse, also in place of data that is there
  --mute            without sound
  --no-mods         without mods
  --version         which Ombrel this is

Game data that is unpacked already is named in the environment: VARN_DATA=FOLDER.
Your campaigns, profiles, options and mods lie in %s.
)";
}

bool answer_on_console() {
    const bool help = command_line().has("--help"_switch) || command_line().has("-h"_switch);
    const bool version = command_line().has("--version"_switch);
    if (help)
        std::printf(USAGE, user_folder().c_str());
    else if (version)
        std::puts("Ombrel " OMBREL_VERSION);
    return help || version;
}
