// A rotation. Turning +z towards +x about +y is positive: FPQuaternion::Euler(0, 90, 0) * FPVector3::Forward is +x.
//
//   first * second    turns by `second`, then by `first`; rotation * vector turns the vector
#pragma once

#include "base/math/FPVector3.h"

namespace base {

struct FPMatrix4x4;

struct FPQuaternion {
    FP x;
    FP y;
    FP z;
    FP w = 1;

    static const FPQuaternion Identity;

    constexpr FPQuaternion() = default;
    constexpr FPQuaternion(FP x, FP y, FP z, FP w) : x(x), y(y), z(z), w(w) {}

    // Degrees about z, then x, then y.
    static FPQuaternion Euler(FP x, FP y, FP z);
    static FPQuaternion Euler(const FPVector3& angles) { return Euler(angles.x, angles.y, angles.z); }
    static FPQuaternion AngleAxis(FP degrees, const FPVector3& axis);
    // Rotates +z to `forward` and +y as close to `up` as possible. A zero direction gives the identity.
    static FPQuaternion LookRotation(const FPVector3& forward, const FPVector3& up = FPVector3::Up);
    // Turns +x, +y and +z onto the first three columns, which must be unit vectors at right angles.
    static FPQuaternion FromColumns(const FPMatrix4x4& matrix);
    // Rotates along the shortest arc, by at most the given degrees.
    static FPQuaternion RotateTowards(const FPQuaternion& from, const FPQuaternion& to, FP maxDegrees);

    constexpr FPQuaternion Conjugate() const { return {-x, -y, -z, w}; } // the inverse of a unit quaternion
    FPQuaternion Normalized() const;
    FPVector3 EulerAngles() const; // each from 0 to below 360

    friend constexpr FPQuaternion operator*(const FPQuaternion& a, const FPQuaternion& b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr FPVector3 operator*(const FPQuaternion& rotation, const FPVector3& vector) {
        const FPVector3 axis(rotation.x, rotation.y, rotation.z);
        const FPVector3 twice = Cross(axis, vector) * 2;
        return vector + twice * rotation.w + Cross(axis, twice);
    }
    friend constexpr bool operator==(const FPQuaternion& a, const FPQuaternion& b) = default;
};

inline constexpr FPQuaternion FPQuaternion::Identity{};

// Degrees between two rotations, 0 to 180.
FP Angle(const FPQuaternion& a, const FPQuaternion& b);

std::string ToText(const FPQuaternion& rotation);

template <>
struct TypeDescription<FPQuaternion> {
    static TypeInfo Get();
};

} // namespace base
