// Apart from all others, for X11's headers define words such as `None`.
#pragma once

#include <optional>

union SDL_Event;

/// Whether this says that another program has taken the keyboard from all others, as a locked screen does, or has given it
/// back (false). SDL itself says nothing of it on X11.
std::optional<bool> keyboard_taken(const SDL_Event& event);
