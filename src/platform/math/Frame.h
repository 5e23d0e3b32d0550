// A coordinate system in space: its axes and its origin.
#pragma once

#include "platform/math/Quaternion.h"

namespace platform {

// Maps local coordinates to an outer space: Offset weighs the axes by a vector's components, and
// Point also adds the origin. Of takes the axes from the quaternion's rotation matrix, which needs
// a unit quaternion, and keeps the scale as their lengths.
struct Frame {
    Vector3 x = Vector3::Right();
    Vector3 y = Vector3::Up();
    Vector3 z = Vector3::Forward();
    Vector3 origin;

    static constexpr Frame Of(Vector3 position, Quaternion q, Vector3 scale = Vector3::One()) {
        const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
        const float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
        const float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
        return {Vector3{1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy)} * scale.x,
                Vector3{2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx)} * scale.y,
                Vector3{2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy)} * scale.z, position};
    }

    constexpr Vector3 Offset(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
    constexpr Vector3 Point(Vector3 p) const { return Offset(p) + origin; }
    // Applies `inner` first, then this frame.
    constexpr Frame operator*(const Frame& inner) const {
        // Axes are directions, so the outer origin moves only the inner origin.
        return {Offset(inner.x), Offset(inner.y), Offset(inner.z), Point(inner.origin)};
    }
    // The root mean square of the axis lengths: scales 2, 2 and 1 give the root of 9 / 3, about
    // 1.73.
    float MeanScale() const { return std::sqrt((x.SquaredLength() + y.SquaredLength() + z.SquaredLength()) / 3); }
};

} // namespace platform
