#include "touch/finger_input.h"

#include "game_screen/game_screen.h"
#include "hud/hand/crew_control.h"

void FingerInput::show(const Measures&, const Plan&) {}
void FingerInput::forget_widgets() {}
std::vector<Node*> FingerInput::widgets() const { return {}; }
void FingerInput::tick(double) {}
void FingerInput::watch(const InputEvent&) {}
bool FingerInput::gesture(InputEvent&) { return false; }
bool FingerInput::button(InputEvent&) { return false; }
bool FingerInput::press(Vec2 at) { return screen_.crew_control->left_press(at, screen_.weapons_armed()); }
void FingerInput::release(Vec2 at) { screen_.crew_control->left_release(at); }
