#include "title/title_menu.h"

#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "support/game_data.h"
#include "support/stage.h"

#include <doctest/doctest.h>

TEST_CASE("the title offers what there is, by mouse and by keyboard") {
    const SampleData sample;
    varn_data().sounds().record_plays(true, false);
    const auto sounds = [] { return varn_data().sounds().play_log().size(); };
    Stage stage;
    scenes().add<Node>("autobattle");
    stage.add<TitleMenu>();
    stage.frame();

    SUBCASE("a click opens a scene") {
        stage.click({280, 373});
        CHECK(sounds() == 1); // it was chosen already: only the click is heard
        stage.frame();
        CHECK(stage.tree.own_scene().name() == "autobattle");
    }
    SUBCASE("the pointer is heard once on a button") {
        stage.move({280, 427});
        stage.move({281, 427});
        stage.move({700, 300});
        CHECK(sounds() == 1);
    }
    SUBCASE("keys go round") {
        stage.key(Key::DOWN);
        stage.key(Key::DOWN);
        stage.key(Key::ENTER);
        stage.frame();
        CHECK(stage.tree.own_scene().name() == "autobattle");
    }
    SUBCASE("Alt and Enter are for the window") {
        InputEvent event = InputEvent::key_press(Key::ENTER);
        event.alt = true;
        stage.tree.input().push(event);
        stage.frame();
        CHECK(stage.tree.own_scene().name() == "");
    }
    SUBCASE("Escape points at the way out, and leaves the second time") {
        stage.key(Key::ESCAPE);
        CHECK_FALSE(stage.tree.quitting());
        stage.key(Key::ESCAPE);
        CHECK(stage.tree.quitting());
    }
}
