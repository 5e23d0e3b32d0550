// A 2D point, offset or size. On screens and in the UI y grows downwards.
#pragma once

#include <cmath>

namespace platform {

// Does float arithmetic on pairs by value; the compound operators are built on the simple ones.
// Comparison is exact, so computed results that differ only by rounding are unequal.
struct Vector2 {
    float x = 0;
    float y = 0;

    constexpr Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    constexpr Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    // Multiplies by component, as for scaling a size; the scalar product is Dot.
    constexpr Vector2 operator*(Vector2 b) const { return {x * b.x, y * b.y}; }
    // Divisors aren't checked: a zero component gives infinity or NaN.
    constexpr Vector2 operator/(Vector2 b) const { return {x / b.x, y / b.y}; }
    constexpr Vector2 operator*(float s) const { return {x * s, y * s}; }
    constexpr Vector2 operator/(float s) const { return {x / s, y / s}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    constexpr Vector2& operator*=(float s) { return *this = *this * s; }
    constexpr bool operator==(const Vector2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
    // Returns the zero vector unchanged.
    Vector2 Normalized() const {
        const float length = Length();
        // Lengths up to 0.00001 have no reliable direction and become exactly zero, which callers
        // can compare with.
        return length > 1e-5f ? *this / length : Vector2();
    }
    static constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
    // t isn't clamped: from 0 to 10, 1.5 gives 15.
    static constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * t; }
    static float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
};

} // namespace platform
