// What the player has in hand.
#pragma once

#include <string_view>

/// Mouse and keyboard, or fingers.
enum class InputMode { PC, TOUCH };

/// Any other word means the desktop.
constexpr InputMode input_mode_of(std::string_view word) { return word == "touch" ? InputMode::TOUCH : InputMode::PC; }
