// A menu that drops down, in the program's own font: a column of items, and beside it a second one for those that have
// items of their own. A click chooses and closes it, and so does one beside it without choosing.
//
//     menu.open(button.rect().end(), {{"Repair", [&] { repair(ship); }}, {"Ships", {}, ship_items}});
#pragma once

#include "engine/widget.h"

#include <functional>
#include <string>
#include <vector>

class PlainMenu : public Widget {
  public:
    struct Item {
        std::string label = {};
        std::function<void()> act = {};
        std::vector<Item> items = {}; // a second column, in place of an act
        bool chosen = false;          // one of several, and the one that counts
    };

    PlainMenu();
    /// `at`: its top left.
    void open(Vec2 at, std::vector<Item> items);

    void pointer(InputEvent& event) override;
    void draw(Canvas& canvas) override;

  private:
    struct Row {
        const Item* item;
        Rect rect;
    };
    /// Of both columns.
    std::vector<Row> rows() const;
    const Item* item_at(Vec2 at) const;

    Vec2 corner_;
    std::vector<Item> items_;
    int branch_ = -1; // the item whose own items are shown
    Vec2 pointer_;
};
