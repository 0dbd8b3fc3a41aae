#include "game_screen/pause_records.h"

#include <doctest/doctest.h>

TEST_CASE("a window that opens over a paused battle does not unpause it") {
    PauseRecords pauses;
    bool paused = false;
    pauses.toggle(paused);
    pauses.begin(paused, PauseCause::MENU);
    CHECK_FALSE(pauses.for_window());
    pauses.end(paused, PauseCause::MENU);
    CHECK(paused);

    pauses.toggle(paused);
    pauses.begin(paused, PauseCause::MENU);
    CHECK((paused && pauses.for_window()));
    pauses.end(paused, PauseCause::MENU);
    CHECK_FALSE(paused);
}

TEST_CASE("the player's own pause outlives a lost focus and a touch selection") {
    for (const PauseCause cause : {PauseCause::FOCUS, PauseCause::SELECTION}) {
        PauseRecords pauses;
        bool paused = false;
        pauses.begin(paused, cause);
        pauses.toggle(paused);
        pauses.toggle(paused);
        pauses.end(paused, cause);
        CHECK(paused);
    }
}

TEST_CASE("a window takes over the pause of a selection that ends behind it") {
    PauseRecords pauses;
    bool paused = false;
    pauses.begin(paused, PauseCause::SELECTION);
    pauses.hand_over(PauseCause::SELECTION, PauseCause::WINDOW);
    pauses.end(paused, PauseCause::SELECTION);
    CHECK(paused);
    pauses.end(paused, PauseCause::WINDOW);
    CHECK_FALSE(paused);
}
