// Makes the live wallpaper, in the corner of the menu: a first click builds its folder while the menu goes on, any later
// one opens it.
#pragma once

#include "engine/widget.h"
#include "gamedata/wallpaper_maker.h"
#include "kit/menu_draw.h"

#include <functional>
#include <string>

class WallpaperButton : public Widget {
  public:
    /// `say` tells the player how it went.
    WallpaperButton(const WallpaperFolders& folders, std::function<void(std::string text)> say);

    /// Without a template and a finished folder it leads nowhere.
    bool leads_somewhere() const { return maker_.has_template() || maker_.is_ready(); }
    /// As if the player had clicked on it.
    void activate();
    const std::string& label() const { return button_.label; }

    void entered() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override { MenuDraw::text_button(canvas, button_, hot_ && !maker_.running()); }
    void pointer(InputEvent& event) override;
    void pointer_entered() override;
    void pointer_left() override { hot_ = false; }

  private:
    void lay_out();
    void tell_end();

    WallpaperMaker maker_;
    std::function<void(std::string)> say_;
    MenuButton button_;
    bool hot_ = false;
    bool pressed_ = false;
};
