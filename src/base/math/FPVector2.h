// A vector or point of the ground plane: its y is the world's z.
#pragma once

#include "base/math/FPMath.h"

namespace base {

struct FPVector2 {
    FP x;
    FP y;

    static const FPVector2 Zero;

    constexpr FPVector2() = default;
    constexpr FPVector2(FP x, FP y) : x(x), y(y) {}

    constexpr FPVector2 operator-() const { return {-x, -y}; }
    friend constexpr FPVector2 operator+(FPVector2 a, FPVector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr FPVector2 operator-(FPVector2 a, FPVector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr FPVector2 operator*(FPVector2 a, FP factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr FPVector2 operator*(FP factor, FPVector2 a) { return a * factor; }
    friend constexpr FPVector2 operator/(FPVector2 a, FP divisor) { return {a.x / divisor, a.y / divisor}; }
    constexpr FPVector2& operator+=(FPVector2 other) { return *this = *this + other; }
    constexpr FPVector2& operator-=(FPVector2 other) { return *this = *this - other; }
    constexpr FPVector2& operator*=(FP factor) { return *this = *this * factor; }
    constexpr FPVector2& operator/=(FP divisor) { return *this = *this / divisor; }
    // Compares exactly, without a tolerance, so Normalized treats only a true zero vector as zero.
    friend constexpr bool operator==(FPVector2 a, FPVector2 b) = default;

    constexpr FP SqrLength() const { return x * x + y * y; }
    FP Length() const { return Hypotenuse(x, y); }
    // Zero stays zero.
    FPVector2 Normalized() const {
        // Without this the division below would be by a zero length.
        if (*this == FPVector2()) return *this;
        // Both components are scaled up by the same shift, which keeps the direction but gives a
        // short vector more significant bits for the length and the division.
        const int spare = detail::SpareBits(x, y, 0);
        const FPVector2 shifted(FP::FromRaw(detail::Shifted(x, spare)), FP::FromRaw(detail::Shifted(y, spare)));
        return shifted / shifted.Length();
    }
};

inline constexpr FPVector2 FPVector2::Zero{};

constexpr FP Dot(FPVector2 a, FPVector2 b) {
    return a.x * b.x + a.y * b.y;
}
// Positive if b lies counterclockwise from a, with x to the right and y up: (1, 0) and (0, 1) give
// 1. Parallel vectors give 0.
constexpr FP Cross(FPVector2 a, FPVector2 b) {
    return a.x * b.y - a.y * b.x;
}
constexpr FP SqrDistance(FPVector2 a, FPVector2 b) {
    return (b - a).SqrLength();
}
inline FP Distance(FPVector2 a, FPVector2 b) {
    return (b - a).Length();
}
// `share` is not clamped: from (0, 0) to (10, 0), 0.25 gives (2.5, 0) and 1.5 gives (15, 0).
constexpr FPVector2 Lerp(FPVector2 from, FPVector2 to, FP share) {
    return from + (to - from) * share;
}
// `normal` must have length 1. Direction (1, -1) on normal (0, 1) has the dot product -1 and
// becomes (1, 1).
constexpr FPVector2 Reflect(FPVector2 direction, FPVector2 normal) {
    return direction - normal * (2 * Dot(direction, normal));
}
// Degrees between two directions, 0 to 180; 0 when one of them is zero.
FP Angle(FPVector2 a, FPVector2 b);

std::string ToText(FPVector2 vector);

template <>
struct TypeDescription<FPVector2> {
    static TypeInfo Get();
};

} // namespace base

template <>
struct std::hash<base::FPVector2> {
    // The factor 31 makes the order of the components count, so that (1, 2) and (2, 1) normally
    // get different hashes.
    size_t operator()(base::FPVector2 vector) const {
        return std::hash<base::FP>()(vector.x) * 31 + std::hash<base::FP>()(vector.y);
    }
};
