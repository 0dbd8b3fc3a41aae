// The hangar, where the player chooses the ship of the next campaign and sees it as it will fly, its crew walking about.
//
// Back to front: the dock with its boxes (the view's own drawing), the ship, and everything else on a sheet above it.
#pragma once

#include "engine/widget.h"
#include "title/hangar/hangar_controls.h"
#include "title/hangar/hangar_panels.h"
#include "title/hangar/hangar_scenery.h"

#include <memory>
#include <string>

class InputProfile;
class ShipListView;
class ShipView;
class TitleState;
class Trophies;

class HangarView : public Widget {
  public:
    static constexpr Vec2 SHIP_AT{365, 30}; // the ship's origin, before the offsets of its layout

    HangarView(std::shared_ptr<TitleState> title, std::shared_ptr<InputProfile> input,
               std::shared_ptr<const Trophies> won);

    /// On this layout.
    void open_list(int type);
    /// After every change of the title's state. Otherwise the view notices a new ship with its next update.
    void refresh();
    const HangarControls& controls() const { return controls_; }

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

  private:
    class Front;

    void show_ship();
    void press(Vec2 at);
    void release(Vec2 at);
    void hover(Vec2 at);
    void activate(const std::string& name);
    void type(const InputEvent& event);
    void finish_typing();
    void look_at_honours();
    Rect ship_rect() const;

    void draw_extras(Canvas& canvas) const;
    void draw_front(Canvas& canvas) const;
    void draw_name(Canvas& canvas) const;
    void draw_buttons(Canvas& canvas) const;
    void draw_crew_tabs(Canvas& canvas) const;
    void draw_info(Canvas& canvas) const;

    std::shared_ptr<TitleState> title_;
    std::shared_ptr<InputProfile> input_;
    std::shared_ptr<const Trophies> won_;
    ShipView* ship_view_ = nullptr; // of the last ship that was chosen
    ShipListView& list_;
    HangarControls controls_;
    HangarScenery scenery_;
    std::string hovered_;
    int honour_ = -1;      // below the pointer
    int customizing_ = -1; // whose details are open
    NameEntry typed_;
    double time_ = 0; // seconds

    // The press that is under way.
    std::string pressed_;
    Vec2 pressed_at_;
    bool pressed_ship_ = false;
};
