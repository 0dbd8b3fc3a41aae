// The command bar at the top of the combat HUD: the jump drive, the buttons of ship, store and options, and warnings
// about intruders and broken engines. It shows and explains; clicks are the game screen's, which asks for the
// rectangles here.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "hud/status/run_answers.h"
#include "hud/warning_message.h"

#include <memory>
#include <optional>
#include <string>

class ShipState;

class CommandHud : public Widget {
  public:
    static constexpr Rect TOP_BUTTONS{520, 0, 300, 115}; // the strip that touch layouts keep free for them
    static constexpr Rect ENGINES_WARNING_BOUNDS{608, 107, 180, 90};

    enum class JumpState {
        CHARGING,
        HELD, // charging stands still: piloting or engines do not work
        READY,
        NO_FUEL,
        INACTIVE,
    };

    explicit CommandHud(const std::shared_ptr<ShipState>& ship);
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    // For the game screen. Rectangles are in the bar's own pixels.
    Vec2 hud_point(Vec2 canvas_point) const { return canvas_transform().inverse() * canvas_point; }
    /// Whether the point of the canvas lies over the bar.
    bool hud_hit(Vec2 canvas_point) const;
    bool store_shown() const { return run.in_run && run.has_store && !run.in_danger && !run.over; }
    Rect store_hit() const;
    /// The store button below the others; empty while it is not there.
    Rect store_below_rect() const;
    Rect menu_rect() const;
    JumpState jump_state() const;
    /// Somebody hostile is aboard and has arrived.
    static bool intruders_arrived(const ShipState& ship);

    RunAnswers run;
    bool boss_fight = false;
    bool behind_window = false; // no button works
    WarningMessage danger_warning{.text_id = "warning_in_danger",
                                  .position = HudLayout::IN_DANGER,
                                  .center = true,
                                  .color = HudLayout::RED_WARNING};

    // Set by touch layouts.
    bool store_below = false; // the store button lies below the jump button
    /// Moves the warning about the engines, which then has no line to them.
    std::optional<Vec2> engines_warning_shift;
    /// The same while the warning about the air shows: the two then share a heading.
    std::optional<Vec2> engines_warning_o2_shift;
    std::optional<Vec2> intruder_msg_at;

  private:
    bool engines_destroyed() const;
    /// Whether both pilot and engines do their part.
    bool can_fly() const;
    void update_warnings(double seconds);
    std::string tooltip_at(Vec2 at, std::string& kind) const;
    Rect indicator(bool engine) const;

    void draw_jump_button(Canvas& canvas) const;
    void draw_tab(Canvas& canvas, bool red) const;
    void draw_charge(Canvas& canvas) const;
    void draw_engines_warning(Canvas& canvas) const;
    void draw_buttons(Canvas& canvas) const;

    Handle<ShipState> ship_;
    double time_ = 0;            // seconds
    double tab_;                 // pixels down from its place: from `TAB_HIDDEN` to 0
    double engines_broken_ = -1; // seconds, -1 while they are not
    bool intruders_ = false;
    Vec2 pointer_;
};
