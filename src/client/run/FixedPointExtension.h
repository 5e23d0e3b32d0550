// Conversions between the battle core's fixed-point geometry and the platform's float geometry.
#pragma once

#include "base/math/FPQuaternion.h"
#include "base/math/FPVector2.h"
#include "base/math/FPVector3.h"
#include "battle/shell/GameInput.h"
#include "platform/math/Quaternion.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"

#include <cmath>

namespace client::FixedPointExtension {

using platform::Quaternion;
using platform::Vector2;
using platform::Vector3;

// About the vertical axis, in degrees.
inline Vector3 RotateYaw(Vector3 vector, float angle) {
    // The factor is pi / 180, so 90 degrees become about 1.5708 radians.
    const float radians = angle * 0.017453292f;
    const float c = std::cos(radians);
    const float s = std::sin(radians);
    // A positive angle turns +x towards +z: (1, 5, 0) by 90 degrees gives about (0, 5, 1). The
    // height is kept.
    return {vector.x * c - vector.z * s, vector.y, vector.x * s + vector.z * c};
}

inline Vector3 ToEngineVector3(const base::FPVector3& vector) {
    return {vector.x.ToFloat(), vector.y.ToFloat(), vector.z.ToFloat()};
}
inline Vector3 ToEngineVector3(const battle::FVector3& point) {
    return {point.x, point.y, point.z};
}
// Lays the vector on the ground plane.
inline Vector3 ToEngineVector3XZ(const base::FPVector2& vector) {
    // The second component becomes z, not y: (3, 4) gives (3, 0, 4).
    return {vector.x.ToFloat(), 0, vector.y.ToFloat()};
}
inline Quaternion ToEngineQuaternion(const base::FPQuaternion& quaternion) {
    // Both types take their components in the order x, y, z, w; swapping them would give another
    // rotation without an error.
    return {quaternion.x.ToFloat(), quaternion.y.ToFloat(), quaternion.z.ToFloat(), quaternion.w.ToFloat()};
}

inline base::FPVector3 ToFixedVector(Vector3 vector) {
    return {vector.x, vector.y, vector.z};
}
inline base::FPVector3 ToFixedVector(Vector2 vector) {
    // Keeps y as y and sets z to 0, so it doesn't undo ToEngineVector3XZ; ToFixedVector2IgnoreY
    // does.
    return {vector.x, vector.y, 0};
}
inline base::FPVector2 ToFixedVector2(Vector2 vector) {
    return {vector.x, vector.y};
}
// The ground-plane part.
inline base::FPVector2 ToFixedVector2IgnoreY(Vector3 vector) {
    // The height is lost: (3, 7, 4) gives (3, 4), and ToEngineVector3XZ turns that into (3, 0, 4).
    return {vector.x, vector.z};
}
inline base::FPQuaternion ToFixedQuaternion(const Quaternion& quaternion) {
    return {quaternion.x, quaternion.y, quaternion.z, quaternion.w};
}

inline battle::FVector3 ToFVector3(Vector3 vector) {
    return {vector.x, vector.y, vector.z};
}
inline battle::FVector3 ToFVector3(Vector2 vector) {
    return {vector.x, vector.y, 0};
}

} // namespace client::FixedPointExtension
