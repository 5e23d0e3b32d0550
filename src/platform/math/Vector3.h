// A 3D point, offset, scale or set of Euler angles: x points right, y up, z forward.
#pragma once

#include "platform/math/Vector2.h"

namespace platform {

// Does float arithmetic on triples by value, and supplies the unit axes that the rotations and
// frames are built on. Distance and Normalized go through Length, which takes a square root.
// Comparison is exact.
struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    static constexpr Vector3 One() { return {1, 1, 1}; }
    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Right() { return {1, 0, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }

    constexpr Vector3 operator+(Vector3 b) const { return {x + b.x, y + b.y, z + b.z}; }
    constexpr Vector3 operator-(Vector3 b) const { return {x - b.x, y - b.y, z - b.z}; }
    // Multiplies by component, as for combining scales; the scalar product is Dot.
    constexpr Vector3 operator*(Vector3 b) const { return {x * b.x, y * b.y, z * b.z}; }
    constexpr Vector3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vector3 operator/(float s) const { return {x / s, y / s, z / s}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    constexpr Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    constexpr Vector3& operator*=(float s) { return *this = *this * s; }
    constexpr bool operator==(const Vector3&) const = default;

    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    // Saves the square root where squares are compared or summed, as in Frame::MeanScale.
    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    // Returns the zero vector unchanged.
    Vector3 Normalized() const {
        const float length = Length();
        // Very short vectors become exactly zero, and so does one with a NaN length.
        // Quaternion::Look relies on this to recognize a missing direction by comparing with
        // Vector3().
        return length > 1e-5f ? *this / length : Vector3();
    }
    static constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    // The order matters: Cross(Right, Up) is Forward, and swapping the two negates it. Parallel
    // vectors give zero.
    static constexpr Vector3 Cross(Vector3 a, Vector3 b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    // t isn't clamped, so values outside 0 to 1 extrapolate.
    static constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }
    static float Distance(Vector3 a, Vector3 b) { return (a - b).Length(); }
};

} // namespace platform
