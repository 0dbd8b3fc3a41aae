// What a player asks of the title: its menu and the hangar.
#pragma once

#include <string>

struct TitleIntent {
    enum Type {
        // The menu.
        MENU_NEW_GAME,
        NEW_GAME_CONFIRM, // 1: yes
        MENU_CONTINUE,
        MENU_OPTIONS,
        MENU_QUIT,
        MENU_STATS,
        MENU_CREDITS,
        MENU_TUTORIAL,
        // The hangar.
        HANGAR_BACK,
        NEXT_SHIP,
        PREV_SHIP,
        SET_TYPE, // layout 0 to 2
        RANDOM_SHIP,
        SET_DIFFICULTY,
        SET_QE, // 1: with the extended content
        TOGGLE_ROOMS,
        RENAME_SHIP, // `text`
        RENAME_CREW, // place in the crew; `text`
        CREW_LOOK,   // place in the crew; `dir`
        START,
    };

    Type type = MENU_NEW_GAME;
    int arg = -1;
    std::string text;
    int dir = 1; // to the next or the previous look
};
