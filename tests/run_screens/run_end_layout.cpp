#include "run_screens/run_end_layout.h"

#include <doctest/doctest.h>

TEST_CASE("the box at the end of a run grows by whole tiles and shares what is spare between its buttons") {
    const RunEndLayout small({60, 60, 60, 60}, 50, 100);
    CHECK(small.width == 481);
    CHECK(small.middle == 1);
    CHECK(small.pos == Vec2i(400, 199));
    CHECK(small.stats_button == Recti(602, 446, 76, 24));

    struct Case {
        int row; // of the buttons alone
        std::array<int, 3> gaps;
    };
    for (const Case& c : {Case{471, {3, 4, 3}}, {470, {4, 4, 3}}, {468, {4, 5, 4}}}) {
        CAPTURE(c.row);
        const RunEndLayout layout({c.row - 98 - 200, 60, 70, 70}, 50, 100);
        CHECK(layout.gaps == c.gaps);
        CHECK(layout.leaving_buttons[3].end().x + 16 == layout.pos.x + layout.width);
    }
    const RunEndLayout wide({60, 60, 60, 60}, 50, 258);
    CHECK(wide.width == 491);
    CHECK(wide.pos.x == 395);
}
