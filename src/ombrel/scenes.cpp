#include "ombrel/scenes.h"

#include "autobattle/autobattle.h"
#include "engine/scenes.h"
#include "title/title_scene.h"

void add_all_scenes() {
    scenes().add<TitleScene>("title");
    scenes().add<Autobattle>("autobattle");
}
