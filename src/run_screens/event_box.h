// The window in which a run tells what happens and asks what to do. It holds nothing of the event: what the player does
// goes to the run by the `InputProfile`.
//
//     auto& box = root.add<EventBox>(run, input);
//     box.key(0); // the first choice
//
// On a touch screen a button folds it away, so that the ships behind it can be seen: it peeks.
#pragma once

#include "engine/widget.h"
#include "run_screens/event_layout.h"

#include <memory>
#include <optional>

class InputProfile;
struct MenuButton;

class EventBox : public Widget {
  public:
    EventBox(std::shared_ptr<const RunState> run, std::shared_ptr<InputProfile> input);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void pointer_left() override { hovered_ = -1; }

    /// A number key, from 0. True when the box is there, whatever the run says to the choice.
    bool key(int number);

    bool peeks() const { return peek_; }
    /// Only on touch screens.
    void set_peek(bool on);
    Rect peek_rect() const;
    /// What it draws on, for screens that scale it.
    Rect touch_group() const;
    const std::optional<EventLayout>& layout() const { return layout_; }

    bool hold = false; // stays away, whatever the run shows

  private:
    int choice_at(Vec2 at) const;
    void explain_price();
    /// Whether the event was for the button.
    bool press_peek(const InputEvent& event);
    void hover(int choice);
    void draw_window(Canvas& canvas) const;
    void draw_choice(Canvas& canvas, int index) const;
    void draw_peek(Canvas& canvas) const;

    std::shared_ptr<const RunState> run_;
    std::shared_ptr<InputProfile> input_;
    std::shared_ptr<const EventRecord> shown_; // each event that a run shows is another record
    std::optional<EventLayout> layout_;        // of that one
    int hovered_ = -1;                         // choices
    int pressed_ = -1;
    bool peek_ = false;
    bool peek_pressed_ = false;
};
