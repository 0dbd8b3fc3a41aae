// Colours with straight alpha, each channel from 0 to 1.
#pragma once

struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    static constexpr Color bytes(int r, int g, int b, int a = 255) {
        return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255};
    }
    constexpr Color with_alpha(double alpha) const { return {r, g, b, float(alpha)}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr bool operator==(const Color&) const = default;
};

inline constexpr Color WHITE{};
inline constexpr Color BLACK{0, 0, 0, 1};
inline constexpr Color CLEAR{0, 0, 0, 0};

constexpr Color lerp(const Color& a, const Color& b, double t) {
    const float k = float(t);
    return {a.r + (b.r - a.r) * k, a.g + (b.g - a.g) * k, a.b + (b.b - a.b) * k, a.a + (b.a - a.a) * k};
}
