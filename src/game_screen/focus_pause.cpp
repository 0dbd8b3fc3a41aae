#include "game_screen/focus_pause.h"

#include "combat/combat.h"
#include "engine/tree.h"
#include "engine/window.h"
#include "game_screen/game_screen.h"
#include "profile/game_options.h"

void watch_focus(GameScreen& screen) {
    screen.tree()->focus_changed.connect(screen, [&screen](bool focused) {
        screen.focused = focused;
        if (focused)
            screen.pauses.end(screen.combat->paused, PauseCause::FOCUS);
        else
            pause_without_focus(screen);
    });
}

void pause_without_focus(GameScreen& screen) {
    if (!screen.focused && game_options().focus_pause && screen.tree()->window().has_display())
        screen.pauses.begin(screen.combat->paused, PauseCause::FOCUS);
}
