// The slow pulsing of warning lights and glows.
#pragma once

#include "core/numbers.h"

/// Brightness of a pulsing light: rises from 0 to 1 and falls back to 0 every `period` seconds.
inline double pulse(double seconds, double period) {
    return 2 * (0.5 - std::abs(wrapped(seconds / period, 1.0) - 0.5));
}
