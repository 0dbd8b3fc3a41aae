// The touch screen's side of the game screen: its layout, and what fingers do on it.
#pragma once

#include "core/handle.h"
#include "game_screen/touch_hud.h"
#include "touch/fingers/finger_input.h"
#include "touch/fingers/pan_position.h"

#include <optional>
#include <string>

class CalibrationPanel;

class TouchScreen : public TouchHud {
  public:
    explicit TouchScreen(GameScreen& screen);

    void lay_out() override;
    void center_windows() override;
    bool weapons_vertical() const override;
    bool drones_vertical() const override;
    bool large_flagship() const override;
    void forget_widgets() override;

    void tick(double seconds) override;

    void watch(const InputEvent& event) override;
    bool calibrates(const InputEvent& event) override;
    bool leave_calibration() override;
    bool pan(InputEvent& event) override { return pan_.input(event); }
    bool gesture(InputEvent& event) override { return fingers_.gesture(event); }
    bool button(InputEvent& event) override { return fingers_.button(event); }
    bool finger_press(Vec2 at) override { return fingers_.press(at); }
    void finger_release(Vec2 at) override { fingers_.release(at); }

    // The last layout.
    const Measures& measures() const { return measures_; }
    const Plan& plan() const { return plan_; }
    double pan_position() const { return pan_.position(); }

  private:
    LayoutKind kind_now() const;
    void change_kind(LayoutKind kind);
    void turn_panels();
    void place_ships();
    void center_band();
    void add_calibration();
    double scale_in_use(const std::string& group) const;

    GameScreen& screen_;
    FingerInput fingers_;
    PanPosition pan_;

    // The last layout.
    std::string signature_; // empty before the first
    std::optional<LayoutKind> kind_;
    Measures measures_;
    Plan plan_;

    Handle<CalibrationPanel> calibration_; // of the HUD's sizes, while the player is at it
};
