#include "core/numbers.h"

#include <algorithm>
#include <limits>

namespace {
int to_int(double value) {
    if (std::isnan(value)) return 0;
    return int(std::clamp(value, double(std::numeric_limits<int>::min()), double(std::numeric_limits<int>::max())));
}
}

int truncated(double value) { return to_int(value); }
int floored(double value) { return to_int(std::floor(value)); }
int rounded(double value) { return to_int(std::round(value)); }

double wrapped(double value, double n) {
    if (!(n > 0) || !std::isfinite(value)) return 0;
    const double rest = std::fmod(value, n);
    return rest < 0 ? rest + n : rest;
}

double move_toward(double from, double to, double step) {
    if (std::abs(to - from) <= step) return to;
    return from + (to > from ? step : -step);
}

bool nearly_equal(double a, double b) {
    if (a == b) return true;
    return std::abs(a - b) < std::max(1e-5 * std::abs(a), 1e-5);
}

int frame_index(double progress, int count) {
    if (count < 1) return -1;
    return std::clamp(truncated(progress * count), 0, count - 1);
}

int loop_frame_index(double progress, int count) {
    return frame_index(std::isfinite(progress) ? progress - std::floor(progress) : 0, count);
}
