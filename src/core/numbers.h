// The three roundings of the rules, kept apart, and the few sums that everybody needs.
#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>

inline constexpr double PI = std::numbers::pi;
inline constexpr double TAU = 2 * PI;

/// Toward zero ("the whole part"). Not-a-number gives 0, too large a number the largest int.
int whole(double value);
/// Down.
int floored(double value);
/// To the nearest, halves away from zero.
int rounded(double value);

/// The remainder that is never negative; 0 when `n` is not above 0.
constexpr int wrapped(int value, int n) { return n > 0 ? ((value % n) + n) % n : 0; }
double wrapped(double value, double n);

/// The sum, or the int nearest to it.
constexpr int added(int a, int b) {
    const int64_t sum = int64_t(a) + b;
    return int(sum < INT32_MIN ? INT32_MIN : sum > INT32_MAX ? INT32_MAX : sum);
}

constexpr double degrees(double radians) { return radians * 180 / PI; }
constexpr double radians(double degrees) { return degrees * PI / 180; }
inline double lerp(double a, double b, double t) { return a + (b - a) * t; }
/// One step of at most `step` from `from` towards `to`.
double move_toward(double from, double to, double step);
/// Equal but for the error that sums of reals collect (relative 1e-5, at least 1e-5).
bool nearly(double a, double b);

/// The frame that an animation of `count` frames shows at `progress` (0 at its start, 1 at its end), clamped to its
/// first and last frame. -1 when there are no frames; the first frame when `progress` is not a number.
int frame_index(double progress, int count);
/// The same for an animation that starts again at its end.
int loop_frame_index(double progress, int count);
