// An affine transformation of column vectors: the translation is the fourth column, the last row (0, 0, 0, 1).
#pragma once

#include "base/math/FPQuaternion.h"

namespace base {

struct FPMatrix4x4 {
    FP M11 = 1, M12, M13, M14;
    FP M21, M22 = 1, M23, M24;
    FP M31, M32, M33 = 1, M34;
    FP M41, M42, M43, M44 = 1;

    static const FPMatrix4x4 Identity;

    // Scales, then rotates, then translates.
    static FPMatrix4x4 TRS(const FPVector3& position, const FPQuaternion& rotation, const FPVector3& scale);
    // The axes of something that looks along `forward`: right, up and forward are the first three columns.
    static FPMatrix4x4 LookAt(const FPVector3& forward, const FPVector3& up);

    // Returns the zero matrix if there is no inverse.
    FPMatrix4x4 Inverse() const;

    friend constexpr bool operator==(const FPMatrix4x4& a, const FPMatrix4x4& b) = default;
};

inline constexpr FPMatrix4x4 FPMatrix4x4::Identity{};

} // namespace base
