#include "run_screens/confirm_window.h"

#include "kit/input_mode.h"
#include "support/game_data.h"
#include "support/stage.h"

#include <doctest/doctest.h>

TEST_CASE("a question is answered by its buttons only") {
    const SampleData data;
    Stage stage;
    auto& window = stage.add<ConfirmWindow>("confirm_end_game");
    std::string answers;
    window.answered.connect(window, [&](bool yes) { answers += yes ? "yes " : "no "; });
    const auto buttons = window.button_rects();
    REQUIRE(buttons.size() == 2);
    CHECK(window.frame().size.x == 300);
    CHECK(window.click(buttons[0].center()) == true);
    CHECK(window.click(buttons[1].center()) == false);
    CHECK(window.click((buttons[0].center() + buttons[1].center()) / 2) == std::nullopt);
    CHECK(answers == "yes no ");
    set_input_mode(InputMode::TOUCH);
    CHECK(window.button_rects()[1].pos.x - window.button_rects()[0].end().x >
          2 * (buttons[1].pos.x - buttons[0].end().x));

    window.no_id = "";
    REQUIRE(window.button_rects().size() == 1);
    CHECK(window.button_rects()[0].center().x == doctest::Approx(640).epsilon(0.001));

    // A line break in the text makes the window taller.
    const double height = window.frame().size.y;
    window.text_id = "confirm_new_game";
    CHECK(window.frame().size.y > height);
}
