/*
 * Converts rotations between Euler angles, axis and angle, matrix columns and quaternions, in
 * fixed point and degrees. Euler and RotateTowards build on AngleAxis, LookRotation goes through a
 * matrix to FromColumns, and EulerAngles reads its angles back from a matrix. Since q and -q are
 * the same rotation, Angle and RotateTowards allow for a negative w.
 */
#include "base/math/FPQuaternion.h"

#include "base/math/FPMatrix4x4.h"

namespace base {

FPQuaternion FPQuaternion::Euler(FP x, FP y, FP z) {
    return AngleAxis(y, FPVector3::Up) * AngleAxis(x, FPVector3::Right) * AngleAxis(z, FPVector3::Forward);
}

FPQuaternion FPQuaternion::AngleAxis(FP degrees, const FPVector3& axis) {
    const SinCos half = SinCosDegrees(degrees * 0.5);
    const FPVector3 part = axis.Normalized() * half.sin;
    return {part.x, part.y, part.z, half.cos};
}

FPQuaternion FPQuaternion::LookRotation(const FPVector3& forward, const FPVector3& up) {
    if (forward == FPVector3::Zero) return Identity;
    return FromColumns(FPMatrix4x4::LookAt(forward, up));
}

FPQuaternion FPQuaternion::FromColumns(const FPMatrix4x4& m) {
    const FP trace = m.M11 + m.M22 + m.M33;
    // For a rotation matrix trace + 1 is 4w², so here w is above 0.5 and root above 1. Otherwise
    // the largest diagonal element picks the largest of x, y and z, which keeps root away from
    // zero: a half turn about y has the diagonal -1, 1, -1 and gives root 2, y 1 and w 0.
    if (trace > 0) {
        const FP root = Sqrt(trace + 1);
        const FP s = 0.5 / root;
        return {(m.M32 - m.M23) * s, (m.M13 - m.M31) * s, (m.M21 - m.M12) * s, root * 0.5};
    }
    if (m.M11 >= m.M22 && m.M11 >= m.M33) {
        const FP root = Sqrt(1 + m.M11 - m.M22 - m.M33);
        const FP s = 0.5 / root;
        return {root * 0.5, (m.M12 + m.M21) * s, (m.M13 + m.M31) * s, (m.M32 - m.M23) * s};
    }
    if (m.M22 > m.M33) {
        const FP root = Sqrt(1 + m.M22 - m.M11 - m.M33);
        const FP s = 0.5 / root;
        return {(m.M12 + m.M21) * s, root * 0.5, (m.M23 + m.M32) * s, (m.M13 - m.M31) * s};
    }
    const FP root = Sqrt(1 + m.M33 - m.M11 - m.M22);
    const FP s = 0.5 / root;
    return {(m.M13 + m.M31) * s, (m.M23 + m.M32) * s, root * 0.5, (m.M21 - m.M12) * s};
}

FPQuaternion FPQuaternion::RotateTowards(const FPQuaternion& from, const FPQuaternion& to, FP maxDegrees) {
    const FP angle = Angle(from, to);
    // Returning `to` itself, not a computed copy, lets callers test for arrival with ==.
    if (angle <= maxDegrees || angle == 0) return to;
    const FPQuaternion way = from.Conjugate() * to;
    const FPVector3 axis(way.x, way.y, way.z);
    // A negative w means that `way` goes the long way round: 270 degrees about +y are 90 about -y.
    return (from * AngleAxis(maxDegrees, way.w < 0 ? -axis : axis)).Normalized();
}

FPQuaternion FPQuaternion::Normalized() const {
    const FP length = Sqrt(x * x + y * y + z * z + w * w);
    if (length == 0) return Identity;
    return {x / length, y / length, z / length, w / length};
}

FPVector3 FPQuaternion::EulerAngles() const {
    const FPMatrix4x4 m = FPMatrix4x4::TRS(FPVector3::Zero, *this, FPVector3::One);
    const auto positive = [](FP angle) { return angle < 0 ? angle + 360 : angle; };
    // This is |cos x|, a factor of M13, M33, M21 and M22; near zero they no longer determine y and
    // z.
    const FP level = Hypotenuse(m.M13, m.M33);
    const FP x = Atan2Degrees(-m.M23, level);
    // When looking straight up or down, rotations about y and z are equivalent.
    if (level.raw < 1 << 16) return {positive(x), positive(Atan2Degrees(-m.M31, m.M11)), 0};
    return {positive(x), positive(Atan2Degrees(m.M13, m.M33)), positive(Atan2Degrees(m.M21, m.M22))};
}

FP Angle(const FPQuaternion& a, const FPQuaternion& b) {
    const FPQuaternion way = a.Conjugate() * b;
    // Atan2 yields half the angle, 0 to 90; for a quarter turn both arguments are about 0.707, so
    // 45 is doubled to 90.
    return Atan2Degrees(Hypotenuse(way.x, way.y, way.z), Abs(way.w)) * 2;
}

} // namespace base
