/*
 * Builds affine matrices from a pose or a viewing direction, and inverts them. The code works on
 * the upper 3x3 part and the fourth column; the last row keeps its default, except in the zero
 * matrix that Inverse returns on failure.
 */
#include "base/math/FPMatrix4x4.h"

namespace base {

FPMatrix4x4 FPMatrix4x4::TRS(const FPVector3& position, const FPQuaternion& q, const FPVector3& scale) {
    // Doubled once here, so that xx stands for 2x² below. The formulas need a q of length 1; it
    // isn't normalized here.
    const FP x = q.x * 2;
    const FP y = q.y * 2;
    const FP z = q.z * 2;
    const FP xx = q.x * x, xy = q.x * y, xz = q.x * z;
    const FP yy = q.y * y, yz = q.y * z, zz = q.z * z;
    const FP wx = q.w * x, wy = q.w * y, wz = q.w * z;

    FPMatrix4x4 m;
    // Each scale factor multiplies a whole column, so it acts before the rotation.
    m.M11 = (1 - (yy + zz)) * scale.x;
    m.M21 = (xy + wz) * scale.x;
    m.M31 = (xz - wy) * scale.x;
    m.M12 = (xy - wz) * scale.y;
    m.M22 = (1 - (xx + zz)) * scale.y;
    m.M32 = (yz + wx) * scale.y;
    m.M13 = (xz + wy) * scale.z;
    m.M23 = (yz - wx) * scale.z;
    m.M33 = (1 - (xx + yy)) * scale.z;
    m.M14 = position.x;
    m.M24 = position.y;
    m.M34 = position.z;
    return m;
}

FPMatrix4x4 FPMatrix4x4::LookAt(const FPVector3& direction, const FPVector3& up) {
    const FPVector3 forward = direction.Normalized();
    FPVector3 right = Cross(up, forward).Normalized();
    // Choose any side if the direction is parallel to `up`.
    if (right == FPVector3::Zero) right = Cross(FPVector3::Up, forward).Normalized();
    // Reached if the direction is parallel to FPVector3::Up as well.
    if (right == FPVector3::Zero) right = FPVector3::Right;
    // Needs no normalizing: both factors have length 1 and are perpendicular.
    const FPVector3 upward = Cross(forward, right);

    FPMatrix4x4 m;
    m.M11 = right.x, m.M21 = right.y, m.M31 = right.z;
    m.M12 = upward.x, m.M22 = upward.y, m.M32 = upward.z;
    m.M13 = forward.x, m.M23 = forward.y, m.M33 = forward.z;
    return m;
}

FPMatrix4x4 FPMatrix4x4::Inverse() const {
    // These cofactors serve twice, for the determinant and as the first column of the inverse.
    const FP c11 = M22 * M33 - M23 * M32;
    const FP c21 = M23 * M31 - M21 * M33;
    const FP c31 = M21 * M32 - M22 * M31;
    const FP determinant = M11 * c11 + M12 * c21 + M13 * c31;
    FPMatrix4x4 m;
    // Small products round to 0 too: a scale of 1/2048 on each axis gives 2^-33, below one unit.
    if (determinant == 0) {
        m.M11 = m.M22 = m.M33 = m.M44 = 0;
        return m;
    }
    m.M11 = c11 / determinant;
    m.M12 = (M13 * M32 - M12 * M33) / determinant;
    m.M13 = (M12 * M23 - M13 * M22) / determinant;
    m.M21 = c21 / determinant;
    m.M22 = (M11 * M33 - M13 * M31) / determinant;
    m.M23 = (M13 * M21 - M11 * M23) / determinant;
    m.M31 = c31 / determinant;
    m.M32 = (M12 * M31 - M11 * M32) / determinant;
    m.M33 = (M11 * M22 - M12 * M21) / determinant;
    // Uses the finished 3x3 inverse, so it must come last: scale 2 and translation 6 give 0.5 and
    // -3.
    m.M14 = -(m.M11 * M14 + m.M12 * M24 + m.M13 * M34);
    m.M24 = -(m.M21 * M14 + m.M22 * M24 + m.M23 * M34);
    m.M34 = -(m.M31 * M14 + m.M32 * M24 + m.M33 * M34);
    return m;
}

} // namespace base
