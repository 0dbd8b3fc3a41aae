#include "title/title_menu.h"

#include "core/files.h"
#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "profile/save_game.h"
#include "run_screens/confirm_window.h"
#include "support/game_data.h"
#include "support/stage.h"
#include "title/options_window.h"

#include <doctest/doctest.h>

TEST_CASE("the title offers what there is, by mouse and by keyboard") {
    const SampleData sample;
    varn_data().sounds().record_plays(true, false);
    const auto sounds = [] { return varn_data().sounds().play_log().size(); };
    Stage stage;
    scenes().add<Node>("autobattle");
    const auto& menu = stage.add<TitleMenu>();
    stage.frame();
    const Vec2 quit = menu.buttons().find("quit")->rect.center();
    const Vec2 autobattle = menu.buttons().find("autobattle")->rect.center();

    SUBCASE("a click opens a scene") {
        stage.click(autobattle);
        CHECK(sounds() == 1); // it was chosen already: only the click is heard
        stage.frame();
        CHECK(stage.tree.own_scene().name() == "autobattle");
    }
    SUBCASE("the pointer is heard once on a button") {
        stage.move(quit);
        stage.move(quit + Vec2(1, 0));
        stage.move({700, 300});
        CHECK(sounds() == 1);
    }
    SUBCASE("keys go round") {
        for (int i = 0; i < menu.buttons().size(); ++i) stage.key(Key::DOWN);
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

TEST_CASE("a saved campaign comes first, and a new one gives it up only when the player says so") {
    const SampleData sample;
    Stage stage;
    scenes().add<Node>("game");
    save_game().persist = true;
    write_file(save_game().path, "a campaign");
    auto& menu = stage.add<TitleMenu>();
    int new_ones = 0;
    menu.campaign_wanted.connect(menu, [&] { ++new_ones; });
    const auto& question = dynamic_cast<const ConfirmWindow&>(*menu.children().front());
    CHECK(menu.buttons().at_index(0).first == "continue");

    const Vec2 start = menu.buttons().find("campaign")->rect.center();
    stage.click(start);
    stage.click(question.button_rects().back().center());
    CHECK(new_ones == 0);

    stage.click(start);
    stage.click(question.button_rects().front().center());
    CHECK(new_ones == 1);
}

TEST_CASE("the options lie over the menu: until Escape closes them, no key reaches it") {
    const SampleData sample;
    Stage stage;
    const auto& menu = stage.add<TitleMenu>();
    const auto& options = dynamic_cast<const OptionsWindow&>(*menu.children().back());
    stage.click(menu.buttons().find("options")->rect.center());
    CHECK(options.visible);
    stage.key(Key::DOWN); // to the way out, if the menu heard it
    stage.key(Key::ENTER);
    CHECK_FALSE(stage.tree.quitting());
    stage.key(Key::ESCAPE);
    CHECK_FALSE(options.visible);
    stage.key(Key::ESCAPE);
    stage.key(Key::ESCAPE);
    CHECK(stage.tree.quitting());
}
