// Functions of fixed-point numbers, found by argument-dependent lookup: Sqrt(x), Max(x, 0).
//
// Trigonometry is computed in integers: bit-identical everywhere, at most one unit off in the last place, and exact
// where the true result is (Sin(FP::Pi) == 0, CosDegrees(60) == 0.5). Degrees have their own functions, since
// multiplying by π/180 would lose that exactness.
#pragma once

#include "base/math/FP.h"

#include <bit>
#include <cmath>

namespace base {

constexpr FP Abs(FP x) {
    return x.raw < 0 ? -x : x;
}
constexpr FP Min(FP a, FP b) {
    return b < a ? b : a;
}
constexpr FP Max(FP a, FP b) {
    return a < b ? b : a;
}
constexpr FP Clamp(FP x, FP low, FP high) {
    return x < low ? low : x > high ? high : x;
}
constexpr int32_t Sign(FP x) {
    return (x.raw > 0) - (x.raw < 0);
}
constexpr FP Lerp(FP from, FP to, FP share) {
    return from + (to - from) * share;
}

constexpr FP Floor(FP x) {
    return FP::FromRaw(x.raw & ~int64_t{0xFFFFFFFF});
}
constexpr FP Ceil(FP x) {
    return -Floor(-x);
}
constexpr FP Truncate(FP x) {
    return x.raw < 0 ? Ceil(x) : Floor(x);
}
constexpr int32_t FloorToInt(FP x) {
    return static_cast<int32_t>(x.raw >> 32);
}

namespace detail {
// Corrects a first guess to the integer nearest to the square root. Only the square's lower bits are needed.
inline uint64_t MendSqrt(double guess, uint64_t square) {
    uint64_t root = static_cast<uint64_t>(static_cast<int64_t>(guess));
    int64_t rest = static_cast<int64_t>(square - root * root);
    if (rest < 0)
        rest += static_cast<int64_t>(2 * root-- - 1);
    else if (rest > static_cast<int64_t>(2 * root))
        rest -= static_cast<int64_t>(2 * root++ + 1);
    return root + (rest > static_cast<int64_t>(root));
}

// Vectors are scaled to about 50 significant bits: more would overflow, fewer would lose precision.
constexpr int SpareBits(FP x, FP y, FP z) {
    return std::countl_zero(Magnitude(x.raw) | Magnitude(y.raw) | Magnitude(z.raw)) - 14;
}
constexpr int64_t Shifted(FP x, int bits) {
    return bits >= 0 ? x.raw << bits : x.raw >> -bits;
}
inline uint64_t RawLength(int64_t x, int64_t y, int64_t z) {
    const double a = static_cast<double>(x);
    const double b = static_cast<double>(y);
    const double c = static_cast<double>(z);
    const auto square = [](int64_t n) { return static_cast<uint64_t>(n) * static_cast<uint64_t>(n); };
    return MendSqrt(std::sqrt(a * a + b * b + c * c), square(x) + square(y) + square(z));
}
} // namespace detail

// Rounded to nearest; 0 for a negative number.
inline FP Sqrt(FP x) {
    if (x.raw <= 0) return 0;
    const double guess = std::sqrt(static_cast<double>(x.raw)) * 65536.0;
    return FP::FromRaw(static_cast<int64_t>(detail::MendSqrt(guess, static_cast<uint64_t>(x.raw) << 32)));
}

// The length of (x, y, z), rounded to nearest. Its square may exceed the range.
inline FP Hypotenuse(FP x, FP y, FP z = 0) {
    const int spare = detail::SpareBits(x, y, z);
    if (spare >= 0) [[likely]]
        return FP::FromRaw(static_cast<int64_t>(detail::RawLength(x.raw, y.raw, z.raw)));
    const auto shifted = [&](FP n) { return detail::Shifted(n, spare); };
    return FP::FromRaw(static_cast<int64_t>(detail::RawLength(shifted(x), shifted(y), shifted(z)) << -spare));
}

struct SinCos {
    FP sin;
    FP cos;
};

FP Sin(FP radians);
FP Cos(FP radians);
FP Tan(FP radians); // MaxValue at a right angle
FP Asin(FP x);      // arguments outside -1 to 1 count as -1 or 1
FP Acos(FP x);
FP Atan(FP x);
FP Atan2(FP y, FP x); // -π to π; 0 for (0, 0)

FP SinDegrees(FP degrees);
FP CosDegrees(FP degrees);
SinCos SinCosDegrees(FP degrees);
FP TanDegrees(FP degrees);
FP AcosDegrees(FP x);
FP Atan2Degrees(FP y, FP x);

// Integer exponents use multiplication; with other exponents, a base of 0 or less gives 0.
FP Pow(FP base, FP exponent);

} // namespace base
