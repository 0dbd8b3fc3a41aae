#include "touch/measure/flagship_window.h"

#include "core/command_line.h"
#include "core/log.h"
#include "core/services.h"
#include "core/text.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {
/// The index in `words` of the first valid value of the command-line switch `prefix`; 0 if there is none.
int first_valid_index(std::string_view prefix, const std::vector<std::string>& words) {
    for (const std::string_view value : command_line().values(prefix)) {
        const auto found = std::find(words.begin(), words.end(), value);
        if (found != words.end()) return int(found - words.begin());
        log_warning("%s%s: expected %s", prefix, value, join(words, "|"));
    }
    return 0;
}

/// The command-line switches for the flagship. Read only once, so that an invalid value causes only one warning.
struct FlagshipSwitches {
    FlagshipWindow window = FlagshipWindow(first_valid_index("--flagship-window="_switch, {"large", "fit", "clip"}));
    bool center_picture = first_valid_index("--flagship-center="_switch, {"model", "rooms"}) == 0;
};
}

FlagshipWindow flagship_window() { return service<FlagshipSwitches>().window; }
bool flagship_centred_by_picture() { return service<FlagshipSwitches>().center_picture; }

bool shows_flagship(const GameScreen& screen) {
    return !screen.single_view && screen.enemy && ViewPlacement::is_boss(*screen.enemy);
}

bool has_large_window(const GameScreen& screen, LayoutKind kind) {
    return shows_flagship(screen) && flagship_window() == FlagshipWindow::LARGE && !pans(kind);
}
