// The dangers of a beacon on the combat HUD: an icon or two with a line of text, the flash of a flare or pulse over the
// whole screen, and a warning before the next one comes. Takes no clicks.
#pragma once

#include "core/transform.h"
#include "engine/widget.h"
#include "hud/status/run_answers.h"
#include "hud/warning_message.h"

#include <memory>
#include <string_view>

class HazardHud : public Widget {
  public:
    HazardHud();
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    /// What the icons of a hazard and the line below them cover before `status_xf`; empty for one without icons.
    static Rect status_bounds(const HazardRule& hazard);

    RunAnswers run;
    bool hold = false;   // the ship is leaving: what was here stays in sight, whatever the run says
    Transform status_xf; // of icons and text, on touch screens
    WarningMessage warning{.position = {825, 30},
                           .length = 3,
                           .center = true,
                           .flash = true,
                           .color = HudLayout::RED_WARNING,
                           .room = {756, 980}}; // between the buttons and what is said about the enemy

  private:
    /// The text id for the icon at this point; empty beside them.
    std::string_view tooltip_at(Vec2 at) const;
    void draw_flash(Canvas& canvas) const;
    void draw_status(Canvas& canvas) const;

    std::shared_ptr<HazardRule> hazard_; // that is shown
};
