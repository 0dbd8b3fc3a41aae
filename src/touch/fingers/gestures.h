// What fingers mean for the crew. The first one works as the left button does, and its taps select, send and cancel. Once
// it has rested for `HOLD`, it says "take" to a second one, whose taps take power and add or drop single members, and
// which draws boxes around crew. With a mouse, Ctrl says the same.
//
// | the first finger | the second one goes down | and up again |
// | --- | --- | --- |
// | is not down, or moved at once | nothing | nothing |
// | rests | `HOLD_CANCEL` the first time: the first finger's own tap is off | `MINUS_TAP`, or a box has selected |
//
// Points are pixels of the canvas.
#pragma once

#include "core/vec2.h"
#include "engine/input_event.h"

#include <functional>
#include <memory>
#include <optional>

class CrewControl;

class TouchGestures {
  public:
    static constexpr double HOLD = 0.15; // seconds

    /// What it must know of the screen around the crew, and may change there.
    struct Screen {
        std::function<bool()> armed = [] { return false; }; // something waits for a target
        std::function<void()> disarm = [] {};
        std::function<bool()> drawing_beam = [] { return false; };
        /// A tap takes power and adds or drops single members.
        std::function<bool()> takes = [] { return false; };
        std::function<bool(Vec2)> on_hud = [](Vec2) { return false; }; // anything but a view
        std::function<bool(Vec2)> box_allowed = [](Vec2) { return false; };
    };

    TouchGestures(std::shared_ptr<CrewControl> crew, Screen screen);

    // Every event, and every frame.
    enum class Answer {
        PASS,
        CONSUME,     // nobody else gets it
        TO_WIDGETS,  // only widgets get it
        HOLD_CANCEL, // whatever the first finger presses must forget it
        MINUS_TAP,   // a tap at this place, which takes
    };
    Answer handle(const InputEvent& event);
    /// Seconds of real time.
    void tick(double seconds);
    /// A finger went up where its tap means nothing to the battle.
    void forget(int finger);

    // The first finger as the left button. A press answers whether it was for the crew list.
    bool press(Vec2 at);
    void release(Vec2 at);
    void drop_tap() { tap_pending_ = false; }

    /// The first finger says "take" now.
    bool holding() const { return hold_ && hold_->still && hold_->seconds >= HOLD; }
    /// Where it went down; none while it is up.
    std::optional<Vec2> held_at() const { return hold_ ? std::optional(hold_->at) : std::nullopt; }

  private:
    struct Hold {
        Vec2 at;
        double seconds = 0;
        bool still = true;      // it did not move before it said "take"
        bool cancelled = false; // its own tap
    };
    enum class Second { NOTHING, TAP, BOX };

    Answer first_finger(const InputEvent& event);
    Answer second_finger(const InputEvent& event);
    void begin_box(Vec2 at);
    /// False for a box too small to mean one.
    bool end_box(Vec2 at);
    void drop_box();
    void end_aim(Vec2 at);
    void tap(Vec2 at);
    void send_selected(Vec2 at);
    void use_station(Vec2 at);

    std::shared_ptr<CrewControl> crew_;
    Screen screen_;
    std::optional<Hold> hold_;
    Second second_ = Second::NOTHING; // what the second finger does
    bool tap_pending_ = false;        // a press waits for its release
    Vec2 press_at_;                   // where that was
    bool press_armed_ = false;        // that press was for a target
    bool press_box_ = false;          // that press, with Ctrl, began a box
    int press_station_ = -1;          // the station button that it met
};
