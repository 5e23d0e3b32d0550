// A vector or point of the battle's world: +x right, +y up, +z forward; the ground is the plane of x and z.
#pragma once

#include "base/math/FPVector2.h"

namespace base {

struct FPVector3 {
    FP x;
    FP y;
    FP z;

    // Only declared here, because the type is incomplete until its closing brace; the constexpr
    // definitions follow below the struct.
    static const FPVector3 Zero;
    static const FPVector3 One;
    static const FPVector3 Right;
    static const FPVector3 Up;
    static const FPVector3 Forward;

    constexpr FPVector3() = default;
    constexpr FPVector3(FP x, FP y, FP z) : x(x), y(y), z(z) {}

    constexpr FPVector3 operator-() const { return {-x, -y, -z}; }
    friend constexpr FPVector3 operator+(const FPVector3& a, const FPVector3& b) {
        return {a.x + b.x, a.y + b.y, a.z + b.z};
    }
    friend constexpr FPVector3 operator-(const FPVector3& a, const FPVector3& b) {
        return {a.x - b.x, a.y - b.y, a.z - b.z};
    }
    friend constexpr FPVector3 operator*(const FPVector3& a, FP factor) {
        return {a.x * factor, a.y * factor, a.z * factor};
    }
    friend constexpr FPVector3 operator*(FP factor, const FPVector3& a) { return a * factor; }
    friend constexpr FPVector3 operator/(const FPVector3& a, FP divisor) {
        return {a.x / divisor, a.y / divisor, a.z / divisor};
    }
    // The compound operators go through the binary ones, so both forms round alike.
    constexpr FPVector3& operator+=(const FPVector3& other) { return *this = *this + other; }
    constexpr FPVector3& operator-=(const FPVector3& other) { return *this = *this - other; }
    constexpr FPVector3& operator*=(FP factor) { return *this = *this * factor; }
    constexpr FPVector3& operator/=(FP divisor) { return *this = *this / divisor; }
    friend constexpr bool operator==(const FPVector3& a, const FPVector3& b) = default;

    // Saves the root where lengths are only compared; the limit must then be squared too, for
    // example 25 for a length of 5.
    constexpr FP SqrLength() const { return x * x + y * y + z * z; }
    FP Length() const { return Hypotenuse(x, y, z); }
    // Zero stays zero.
    FPVector3 Normalized() const {
        // A zero vector has no direction, and the division below would be by zero.
        if (*this == FPVector3()) return *this;
        // One shift for all three components keeps the direction, while small components gain bits
        // before the length is rounded and divided by.
        const int spare = detail::SpareBits(x, y, z);
        const FPVector3 shifted(FP::FromRaw(detail::Shifted(x, spare)), FP::FromRaw(detail::Shifted(y, spare)),
                                FP::FromRaw(detail::Shifted(z, spare)));
        return shifted / shifted.Length();
    }
};

inline constexpr FPVector3 FPVector3::Zero{};
inline constexpr FPVector3 FPVector3::One{1, 1, 1};
inline constexpr FPVector3 FPVector3::Right{1, 0, 0};
inline constexpr FPVector3 FPVector3::Up{0, 1, 0};
inline constexpr FPVector3 FPVector3::Forward{0, 0, 1};

// For directions less than 90 degrees apart this is positive, beyond that negative; SignedAngle
// uses only the sign.
constexpr FP Dot(const FPVector3& a, const FPVector3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
// The order sets the sign: Cross(Right, Up) is Forward and Cross(Up, Right) is -Forward.
// SignedAngle and the rotation of a vector by a quaternion depend on this.
constexpr FPVector3 Cross(const FPVector3& a, const FPVector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr FP SqrDistance(const FPVector3& a, const FPVector3& b) {
    return (b - a).SqrLength();
}
inline FP Distance(const FPVector3& a, const FPVector3& b) {
    return (b - a).Length();
}
// A `share` outside 0 to 1 is not clamped and continues the line beyond the end points.
constexpr FPVector3 Lerp(const FPVector3& from, const FPVector3& to, FP share) {
    return from + (to - from) * share;
}
// Degrees between two directions, 0 to 180; 0 when one of them is zero.
FP Angle(const FPVector3& a, const FPVector3& b);
// Like Angle, but negative if the rotation from `from` to `to` is opposite to `axis`.
FP SignedAngle(const FPVector3& from, const FPVector3& to, const FPVector3& axis);

std::string ToText(const FPVector3& vector);

template <>
struct TypeDescription<FPVector3> {
    static TypeInfo Get();
};

} // namespace base

template <>
struct std::hash<base::FPVector3> {
    // Weights x by 961, y by 31 and z by 1, so swapped components normally hash differently. Equal
    // vectors hash alike, because == compares the same three fields.
    size_t operator()(const base::FPVector3& vector) const {
        const std::hash<base::FP> hash;
        return (hash(vector.x) * 31 + hash(vector.y)) * 31 + hash(vector.z);
    }
};
