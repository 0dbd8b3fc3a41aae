// Helpers of `SystemButton::make`. Each creates the buttons of some systems and returns null for all others.
#pragma once

#include "hud/systems/system_button.h"
#include "ship/system_name.h"

/// Creates the button of cloaking, battery, mind control or hacking. It starts the system's effect and shows how much
/// of its time is left. Null for other systems.
std::shared_ptr<SystemButton> make_effect_button(SystemName system, const SystemButton::Place& place);
/// Creates the button of doors or teleporter, whose halves do opposite things, or of the artillery, which only shows
/// how far it is charged. Null for other systems.
std::shared_ptr<SystemButton> make_other_button(SystemName system, const SystemButton::Place& place);
