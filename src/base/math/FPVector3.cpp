/*
 * Measures angles between vectors from their cross and dot products; the 2D and signed versions
 * build on the 3D one.
 */
#include "base/math/FPVector3.h"

namespace base {

// Uses the full 128-bit products, so that small angles and vectors are precise too.
FP Angle(const FPVector3& a, const FPVector3& b) {
    if (a == FPVector3::Zero || b == FPVector3::Zero) return 0;
    using Wide = __int128;
    const int spareA = detail::SpareBits(a.x, a.y, a.z);
    const int spareB = detail::SpareBits(b.x, b.y, b.z);
    const Wide ax = detail::Shifted(a.x, spareA), ay = detail::Shifted(a.y, spareA), az = detail::Shifted(a.z, spareA);
    const Wide bx = detail::Shifted(b.x, spareB), by = detail::Shifted(b.y, spareB), bz = detail::Shifted(b.z, spareB);
    // Both arguments of Atan2Degrees lose the same 52 bits, so their ratio, and with it the angle,
    // is kept up to rounding.
    const auto shortened = [](Wide n) { return FP::FromRaw(static_cast<int64_t>(n >> 52)); };
    const FP across =
        Hypotenuse(shortened(ay * bz - az * by), shortened(az * bx - ax * bz), shortened(ax * by - ay * bx));
    return Atan2Degrees(across, shortened(ax * bx + ay * by + az * bz));
}

FP Angle(FPVector2 a, FPVector2 b) {
    return Angle(FPVector3(a.x, a.y, 0), FPVector3(b.x, b.y, 0));
}

FP SignedAngle(const FPVector3& from, const FPVector3& to, const FPVector3& axis) {
    const FP angle = Angle(from, to);
    // From Forward to Right the cross product is Up, so the result is 90 for the axis Up and -90
    // for -Up.
    return Dot(axis, Cross(from, to)) < 0 ? -angle : angle;
}

} // namespace base
