// Decides when a button of the HUD acts. With a mouse it acts on the press, so that no time is lost in a fight. On
// touch screens it acts when the finger is lifted, because the player may touch a button only to read its tooltip.
//
//     void AutofireButton::pointer(InputEvent& event) {
//         if (press_.clicked(event, covers(event.at))) weapons_->toggle_autofire();
//     }
#pragma once

struct InputEvent;

class PressOrTap {
  public:
    /// For a button with several parts, numbered from 0. `part`: the part below the pointer, or -1. Returns the part
    /// that must act now, or -1. Marks all events of the left mouse button as handled.
    int clicked_part(InputEvent& event, int part);
    /// For a button with a single part: returns whether it must act now. `over`: the pointer is over the button.
    bool clicked(InputEvent& event, bool over) { return clicked_part(event, over ? 0 : -1) == 0; }

  private:
    int touched_part_ = -1; // the part on which the finger was put down, -1 while no finger is down
};
