// The top left corner of the combat HUD: hull, shields, evasion, air and supplies of the player's ship, with warnings
// when one of them runs low. Takes no clicks.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"

#include <memory>
#include <string_view>

class ShipState;

class ShipStatusHud : public Widget {
  public:
    static constexpr double HULL_WARNING_TIME = 6; // seconds

    explicit ShipStatusHud(const std::shared_ptr<ShipState>& ship);
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    /// Whether the point of the canvas belongs to this corner.
    bool hud_hit(Vec2 canvas_point) const;

    bool warns_of_hull() const { return hull_warning_left_ > 0; }

    Vec2 evade_offset;         // of the box with evasion and air, on touch screens
    bool above_window = false; // which would cover half of the warning about the hull

    /// Where buttons of a mod's have room: below the scrap, or below that box once it stands there.
    static Rect room_for_buttons(Vec2 size, Vec2 evade_offset);
    Vec2 buttons_size; // of those that are shown: touch layouts keep their place free

  private:
    /// The text id for what lies at this point; empty for nothing.
    std::string_view tooltip_at(Vec2 at) const;
    void watch_hull(double seconds);
    void draw_status(Canvas& canvas) const;
    void draw_supplies(Canvas& canvas) const;
    void draw_warnings(Canvas& canvas) const;

    Handle<ShipState> ship_;
    double time_ = 0; // real seconds, as all times here
    int hull_band_;
    int warned_band_ = 0; // that the warning about the hull speaks of
    double hull_warning_left_ = 0;
};
