// What the player has in hand: mouse and keyboard, or fingers. One answer for the whole program, which all ask where the
// two differ.
//
//     if (by_touch()) WindowScale::apply(*this, drawn_area());
#pragma once

#include <string_view>

enum class InputMode { PC, TOUCH };

/// Any other word means the desktop.
constexpr InputMode input_mode_of(std::string_view word) { return word == "touch" ? InputMode::TOUCH : InputMode::PC; }

/// Of the running program (see `core/services.h`).
InputMode input_mode();
void set_input_mode(InputMode mode);
/// What the command line says, if anything: the last `--input=`, else any `--device=`.
void read_input_switches();
inline bool by_touch() { return input_mode() == InputMode::TOUCH; }

/// Pixels of the canvas that a thumb may roll while it taps; a finger that goes farther means to drag or to swipe.
inline constexpr double TAP_ROLL = 14;
