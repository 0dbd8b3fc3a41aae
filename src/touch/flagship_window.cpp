#include "touch/flagship_window.h"

#include "core/command_line.h"
#include "core/log.h"
#include "core/services.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"

namespace {
/// Read once, and complained about once.
struct FlagshipSwitch {
    FlagshipSwitch() {
        for (const std::string_view word : command_line().values("--flagship-window=")) {
            if (word == "large") return;
            if (word == "fit" || word == "clip") {
                window = word == "fit" ? FlagshipWindow::FIT : FlagshipWindow::CLIP;
                return;
            }
            log_warning("--flagship-window=%s: expected fit|large|clip", word);
        }
    }

    FlagshipWindow window = FlagshipWindow::LARGE;
};
}

FlagshipWindow flagship_window() { return service<FlagshipSwitch>().window; }

bool shows_flagship(const GameScreen& screen) {
    return !screen.single_view && screen.enemy && ViewPlacement::is_boss(*screen.enemy);
}

bool has_large_window(const GameScreen& screen, LayoutKind kind) {
    return shows_flagship(screen) && flagship_window() == FlagshipWindow::LARGE && !pans(kind);
}
