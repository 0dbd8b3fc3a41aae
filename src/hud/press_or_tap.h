// When a button of the HUD acts. A mouse works it by the press, so that no time is lost in a fight. A finger may only want
// to read about it: it works the button by lifting from the part that it went down on.
//
//     void AutofireButton::pointer(InputEvent& event) {
//         if (press_.works(event, covers(event.at))) weapons_->toggle_autofire();
//     }
#pragma once

struct InputEvent;

class PressOrTap {
  public:
    /// The part to work now, -1 for none. `part`: where the event is, -1 beside all.
    int part_to_work(InputEvent& event, int part);
    /// The same for a button of one part.
    bool works(InputEvent& event, bool over) { return part_to_work(event, over ? 0 : -1) == 0; }

  private:
    int pressed_ = -1; // by a finger that is still down
};
