// The star map of a run: where the ship is, what is known of the beacons around it, how near the hunters are, and the
// way to jump, to wait or to leave the sector.
//
//     auto& map = root.add<StarMapView>(run, input);   // covers the frame while the run's map is open
//
// It changes nothing itself but sends what the player does to the run, by the `InputProfile`. Only the time of a wait
// enters the run from here. The source is in three files: star_map_view.cpp (time, what is said of a beacon, what touch
// screens have), star_map_controls.cpp (the pointer) and star_map_drawing.cpp.
#pragma once

#include "engine/widget.h"
#include "hud/warning_message.h"
#include "run_screens/map/star_map_places.h"

#include <memory>
#include <optional>
#include <string>

class InputProfile;
class RunState;
struct Beacon;
struct DistressPanel;

class StarMapView : public Widget {
  public:
    enum class Target { NONE, CLOSE, JUMP, WAIT, DISTRESS, NEXT_SECTOR, BEACON };
    /// What a click at a point would mean.
    struct Hit {
        Target target = Target::NONE;
        int beacon = -1;
        bool operator==(const Hit&) const = default;
    };

    StarMapView(std::shared_ptr<RunState> run, std::shared_ptr<InputProfile> input);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

    Hit hit(Vec2 at) const;
    /// The nearest one within reach of the mouse, or of a finger; -1 for none.
    int beacon_at(Vec2 at) const;

    // What fingers have in place of hovering: a button that jumps, and a box that tells of the chosen beacon.
    struct InfoBox {
        std::string text;
        int wrap = 0;
        Rect rect;
    };
    Rect jump_button() const;
    std::optional<InfoBox> info_box();
    /// Where the last sector says what to do, and how much room there is.
    Rect message_room() const;
    /// What has to stay visible where the window is scaled, centred about an x.
    Rect touch_group() const;
    static constexpr double TOUCH_ANCHOR_X = StarMapPlaces::WINDOW.center().x;

    bool touch_below = false; // these two lie below the window, not beside it

  private:
    // Time.
    void update_last_stand(double seconds);
    void hover_by_switch();
    void ask_for_tooltip();
    void tell_of_beacon(const std::string& text);
    std::string description(int beacon) const;
    int info_wrap() const;

    // Input.
    bool can_leave_sector() const;
    Hit button_at(Vec2 at) const;
    void hover(int beacon);
    void act(const Hit& on);

    // Drawing, in this order.
    void draw_ground(Canvas& canvas) const;
    void draw_ways(Canvas& canvas) const;
    void draw_beacon(Canvas& canvas, const Beacon& beacon) const;
    void draw_ship(Canvas& canvas, Vec2 at) const;
    void draw_buttons(Canvas& canvas);
    void draw_fuel_panel(Canvas& canvas, const Hit& hot) const;
    void draw_for_fingers(Canvas& canvas, const Hit& hot);
    void draw_target(Canvas& canvas) const;
    void draw_labels(Canvas& canvas) const;

    std::shared_ptr<RunState> run_;
    std::shared_ptr<InputProfile> input_;
    std::optional<std::string> staged_hover_; // of the command line, until the map is first shown

    int hovered_ = -1;  // beacons: under the mouse, or last tapped
    int finger_ = -1;   // under a finger that is down
    int selected_ = -1; // by the run, in the frame before
    int too_far_ = -1;  // clicked in vain
    Hit pressed_;

    // Seconds and degrees.
    double clock_ = 0;
    double chosen_for_ = 0;
    double called_for_ = 0; // help
    bool calling_ = false;
    double ship_angle_ = 360;
    double boss_angle_ = 360;
    double boss_slide_ = 0; // pixels
    WarningMessage boss_warning_;
};
