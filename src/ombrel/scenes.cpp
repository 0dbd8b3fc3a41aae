#include "ombrel/scenes.h"

#include "autobattle/autobattle.h"
#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "game_screen/game_screen.h"
#include "kit/start_route.h"
#include "title/data_setup.h"
#include "title/title_scene.h"

void add_all_scenes() {
    scenes().add<TitleScene>(FrameHost::FIRST_SCENE);
    scenes().add<DataSetup>(std::string(SETUP_SCENE));
    scenes().add<GameScreen>(std::string(GAME_SCENE));
    scenes().add<Autobattle>(std::string(AUTOBATTLE_SCENE));
}
