// The first scene that is shown, and the one that every game returns to. It decides at once where to go on; when that
// is nowhere else, it stays and shows its menu.
//
// For now the menu is a plain list of the scenes that can be started.
#pragma once

#include "core/texture.h"
#include "engine/widget.h"

#include <string>
#include <vector>

class TitleScene : public Widget {
  public:
    void entered() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

  private:
    struct Entry {
        std::string label;
        std::string scene; // empty: leave the program
    };
    bool go_elsewhere();
    int entry_at(Vec2 at) const;
    Rect entry_rect(int index) const;
    void draw_sky(Canvas& canvas) const;

    std::vector<Entry> entries_;
    int hovered_ = -1;
    double time_ = 0; // seconds
};
