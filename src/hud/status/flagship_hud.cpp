#include "hud/status/flagship_hud.h"

#include "gamedata/varn_data.h"
#include "ship/game_clock.h"

FlagshipHud::FlagshipHud() {
    mouse = Mouse::IGNORE;
    set_size(HudLayout::FRAME);
}

void FlagshipHud::update(double seconds) {
    if (!surge_coming)
        warning.stop();
    else if (warning.keep_showing(GameClock::real_delta(seconds)))
        varn_data().play("surgeWarning"); // only once, when the warning appears
}
