// Helpers between the world and its ground plane, which is the plane of x and z: the 2D vector (x, y) is the world
// point (x, 0, y). Angles are in degrees; a heading is measured from +z towards +x, like the rotation about +y.
#pragma once

#include "base/math/FPMatrix4x4.h"

#include <cstdint>

namespace engine {
inline namespace MathExtensions {

using base::FP;
using base::FPMatrix4x4;
using base::FPQuaternion;
using base::FPVector2;
using base::FPVector3;

// Returns 0 for negative numbers; valid up to 2^30.
constexpr int32_t NextPowerOfTwo(int32_t n) {
    if (n < 0) return 0;
    uint32_t v = static_cast<uint32_t>(n - 1);
    for (int shift = 1; shift <= 16; shift *= 2) v |= static_cast<uint32_t>(static_cast<int32_t>(v) >> shift);
    return static_cast<int32_t>(v + 1);
}

// Limits the vector's length.
inline FPVector2 Restrict(FPVector2 vec2, FP length) {
    const FP own = vec2.Length();
    return own <= length ? vec2 : vec2 / own * length;
}

constexpr FPVector2 XZToVector2(const FPVector3& vec3) {
    return {vec3.x, vec3.z};
}
constexpr FPVector3 ToVector3XZ(FPVector2 vec) {
    return {vec.x, 0, vec.y};
}
constexpr FPVector3 IgnoreY(const FPVector3& vec3) {
    return {vec3.x, 0, vec3.z};
}

constexpr FPVector2 Left(FPVector2 vec2) {
    return {-vec2.y, vec2.x};
}
constexpr FPVector2 Right(FPVector2 vec2) {
    return {vec2.y, -vec2.x};
}
constexpr FPVector2 SwapXY(FPVector2 vec2) {
    return {vec2.y, vec2.x};
}
// Also true for opposite directions, and if one vector is zero.
constexpr bool ParallelTo(FPVector2 vec2, FPVector2 to) {
    return vec2.x * to.y == vec2.y * to.x;
}

// Returns the heading of a direction, 0 to below 360.
inline FP GetClockAngle(FP x, FP y) {
    const FP angle = Atan2Degrees(x, y);
    return angle < 0 ? angle + 360 : angle;
}
constexpr FP ClockAngleToEulerAngle(FP clockAngle) {
    return clockAngle;
}

// Rotates from `current` towards `target`, by at most `maxDistanceDelta` degrees.
inline FPQuaternion RotateTowards(const FPVector3& current, const FPVector3& target, FP maxDistanceDelta) {
    return FPQuaternion::RotateTowards(FPQuaternion::LookRotation(current), FPQuaternion::LookRotation(target),
                                       maxDistanceDelta);
}
// Rotates about +y and sets the height to 0.
inline FPVector3 RotateY(const FPVector3& current, FP angle) {
    const base::SinCos turn = base::SinCosDegrees(angle);
    return {turn.cos * current.x + turn.sin * current.z, 0, turn.cos * current.z - turn.sin * current.x};
}
constexpr FPVector3 Reflection(const FPVector3& inVector, const FPVector3& normal) {
    return inVector - normal * 2 * Dot(inVector, normal);
}

constexpr FPVector3 Column1(const FPMatrix4x4& matrix) {
    return {matrix.M11, matrix.M21, matrix.M31};
}
constexpr FPVector3 Column2(const FPMatrix4x4& matrix) {
    return {matrix.M12, matrix.M22, matrix.M32};
}
constexpr FPVector3 Column3(const FPMatrix4x4& matrix) {
    return {matrix.M13, matrix.M23, matrix.M33};
}
constexpr FPVector3 TransformDirection(const FPMatrix4x4& matrix, const FPVector3& point) {
    return Column1(matrix) * point.x + Column2(matrix) * point.y + Column3(matrix) * point.z;
}
constexpr FPVector3 TransformPoint(const FPMatrix4x4& matrix, const FPVector3& point) {
    return TransformDirection(matrix, point) + FPVector3(matrix.M14, matrix.M24, matrix.M34);
}

} // namespace MathExtensions
} // namespace engine
