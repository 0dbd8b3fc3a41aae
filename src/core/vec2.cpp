// Sine, cosine and arc tangent from nothing but sums and products: those of two C libraries differ in their last digit,
// and after some minutes of a battle one digit is another battle. Right to about the last digit themselves.
#include "core/vec2.h"

#include "core/numbers.h"

#include <algorithm>
#include <array>

namespace {
// A quarter turn in three parts. The first two are so short that their products with whole numbers are exact.
constexpr double QUARTER[]{0x1.921fb54400000p+0, 0x1.0b4611a600000p-34, 0x1.3198a2e037073p-69};
constexpr double LARGE = 1e6; // beyond this they no longer are

constexpr std::array<double, 9> ARC_TANGENTS{0,
                                             0.12435499454676144,
                                             0.24497866312686414,
                                             0.35877067027057225,
                                             0.4636476090008061,
                                             0.5585993153435624,
                                             0.6435011087932844,
                                             0.7188299996216245,
                                             0.7853981633974483}; // of 0/8 to 8/8

constexpr auto STEPS = [] { // 1 / (n (n + 1))
    std::array<double, 17> steps{};
    for (size_t n = 1; n < steps.size(); ++n) steps[n] = 1.0 / double(n * (n + 1));
    return steps;
}();

/// 1 - z / (n (n + 1)) + z² / (n (n + 1) (n + 2) (n + 3)) - ...: the cosine from 1 on, the sine's share of its angle from
/// 2 on.
double series(double z, int n) {
    double sum = 1;
    for (int i = n + 14; i >= n; i -= 2) sum = 1 - z * STEPS[size_t(i)] * sum;
    return sum;
}
}

Vec2 from_angle(double radians) {
    if (std::abs(radians) > LARGE) radians = std::fmod(radians, TAU);
    const double turns = std::floor(radians * (2 / PI) + 0.5);
    const double rest = radians - turns * QUARTER[0] - turns * QUARTER[1] - turns * QUARTER[2];
    const Vec2 near{series(rest * rest, 1), rest * series(rest * rest, 2)};
    switch (whole(turns) & 3) {
    case 0: return near;
    case 1: return {-near.y, near.x};
    case 2: return -near;
    default: return {near.y, -near.x};
    }
}

double angle(Vec2 v) {
    const double x = std::abs(v.x), y = std::abs(v.y);
    const double most = std::max(x, y);
    if (most == 0) return 0;
    const double slope = std::min(x, y) / most;
    const int eighth = rounded(slope * 8);
    const double from = eighth / 8.0;
    const double rest = (slope - from) / (1 + slope * from);
    const double z = rest * rest;
    double sum = 0;
    for (int n = 13; n >= 1; n -= 2) sum = 1.0 / n - z * sum;
    double result = ARC_TANGENTS[size_t(eighth)] + rest * sum;
    if (y > x) result = PI / 2 - result;
    if (v.x < 0) result = PI - result;
    return std::copysign(result, v.y);
}
