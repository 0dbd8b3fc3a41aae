// A warning beside the thing that it warns about. A plain value: its widget gives it time and draws it.
//
//     WarningMessage no_power{.text_id = "warning_no_power", .length = 2.31, .flash = true};
//     no_power.start();          // then update() and draw() in those of the widget
#pragma once

#include "core/color.h"
#include "core/vec2.h"
#include "kit/hud_layout.h"
#include "kit/text_room.h"

#include <optional>
#include <string>

class Canvas;

struct WarningMessage {
    std::string text_id;
    Vec2 position;       // top left, or the middle of the top when centred; in the widget's pixels
    double length = 2.0; // seconds of one showing
    bool center = false;
    bool flash = false;
    Color color = HudLayout::BUTTON_ON;
    TextRoom room = {};
    double t = -1; // seconds since the showing began, -1 while there is none

    bool running() const { return t >= 0; }
    /// Does nothing while it runs.
    void start();
    void stop() { t = -1; }
    void update(double seconds);
    /// In place of `start` and `update`, in each frame for as long as the danger lasts. True when it has just begun.
    bool go_on(double seconds);
    /// For what blinks along with it, also while the warning itself does not flash.
    bool flash_on() const;
    double alpha() const;
    void draw(Canvas& canvas, std::optional<Vec2> at = std::nullopt) const;
};
