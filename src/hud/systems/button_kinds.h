// For `SystemButton::make`: each makes the buttons of some systems, and none for others.
#pragma once

#include "hud/systems/system_button.h"
#include "ship/system_name.h"

/// Cloak, battery, mind control and hacking: they start something and show how much of it is left.
std::shared_ptr<SystemButton> make_effect_button(SystemName system, const SystemButton::Place& place);
/// Doors and teleporter, whose halves do opposite things, and the artillery, which only shows its charge.
std::shared_ptr<SystemButton> make_other_button(SystemName system, const SystemButton::Place& place);
