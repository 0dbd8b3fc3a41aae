#include "game_screen/game_menus.h"

#include "engine/frame_host.h"
#include "game_screen/game_screen.h"

void open_menu(GameScreen& screen) { FrameHost::change_scene(*screen.tree(), FrameHost::FIRST_SCENE); }
