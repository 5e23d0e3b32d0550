// A rotation in space. Angles are in degrees, clockwise when the axis points at the viewer.
#pragma once

#include "platform/math/Vector3.h"

namespace platform {

struct Quaternion {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    // Rotates about z first, then x, then y.
    static Quaternion Euler(Vector3 degrees);
    static Quaternion About(Vector3 axis, float degrees);
    // The rotation that turns the forward axis to a direction; the identity for the zero vector.
    static Quaternion Look(Vector3 forward, Vector3 up = Vector3::Up());
    static Quaternion Slerp(Quaternion from, Quaternion to, float t);
    static Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees);
    static float Angle(Quaternion a, Quaternion b);
    static constexpr float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

    Vector3 ToEuler() const; // 0 to 360 each
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;

    // Applies b first, then this rotation.
    constexpr Quaternion operator*(Quaternion b) const {
        return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
                w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z};
    }
    constexpr Vector3 operator*(Vector3 v) const {
        const Vector3 axis{x, y, z};
        const Vector3 across = Vector3::Cross(axis, v) * 2;
        return v + across * w + Vector3::Cross(axis, across);
    }
    constexpr bool operator==(const Quaternion&) const = default;
};

} // namespace platform
