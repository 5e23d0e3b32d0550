// The battle core's fixed-point number: signed, 64 bits, 32 of them fraction. Results are bit-identical on all
// platforms.
//
//   FP speed = 1.5;  FP step = speed * deltaTime;  if (step > 0) ...
//
// Every rounding rule is here, and nowhere else:
//   product          toward minus infinity
//   quotient         to the nearest, halves away from zero; anything ÷ 0 is -1
//   remainder        has the dividend's sign; by 0 it is the dividend
//   from float       toward zero; NaN, infinite and too large values become MinValue
//   ToInt            through single precision (exact to 2^24), then toward zero
//   text             7 decimals, halves away from zero, no trailing zeros
// Overflow wraps. No operation is undefined or traps.
#pragma once

#include <compare>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

namespace base {

struct FormatArg;
struct TypeInfo;
template <class T>
struct TypeDescription;

namespace detail {

struct Division {
    uint64_t quotient;
    uint64_t rest;
};
// (high * 2^64 + low) / divisor, where high < divisor.
constexpr Division Divide(uint64_t high, uint64_t low, uint64_t divisor) {
#if defined(__x86_64__)
    if (!std::is_constant_evaluated()) {
        // Compilers call a library function for 128-bit division; the processor has an instruction.
        Division result;
        asm("divq %4" : "=a"(result.quotient), "=d"(result.rest) : "a"(low), "d"(high), "r"(divisor) : "cc");
        return result;
    }
#endif
    const unsigned __int128 dividend = static_cast<unsigned __int128>(high) << 64 | low;
    return {static_cast<uint64_t>(dividend / divisor), static_cast<uint64_t>(dividend % divisor)};
}
// n * 2^32 / divisor, rounded to nearest with halves up; overflowing upper bits are lost.
constexpr uint64_t ShiftedQuotient(uint64_t n, uint64_t divisor) {
    uint64_t high = n >> 32;
    if (high >= divisor) [[unlikely]]
        high %= divisor;
    const Division result = Divide(high, n << 32, divisor);
    return result.quotient + (result.rest >= divisor - result.rest);
}

constexpr uint64_t Magnitude(int64_t raw) {
    return raw < 0 ? 0 - static_cast<uint64_t>(raw) : static_cast<uint64_t>(raw);
}
constexpr int64_t WithSign(uint64_t magnitude, bool isNegative) {
    return static_cast<int64_t>(isNegative ? 0 - magnitude : magnitude);
}

} // namespace detail

struct FP {
    int64_t raw = 0; // the number times 2^32

    static const FP MaxValue; // also stands for "nothing found" where distances are compared
    static const FP MinValue;
    static const FP NaN;     // "not set"; equal to itself
    static const FP Epsilon; // one thousandth
    static const FP Pi;
    static const FP TwoPi;

    constexpr FP() = default;
    template <std::integral T>
    requires(!std::same_as<T, bool>) constexpr FP(T value)
        : raw(static_cast<int64_t>(static_cast<uint64_t>(value) << 32)) {}
    template <std::floating_point T>
    constexpr FP(T value) : raw(FromDouble(static_cast<double>(value))) {}

    static constexpr FP FromRaw(int64_t raw) {
        FP number;
        number.raw = raw;
        return number;
    }

    constexpr int32_t ToInt() const {
        const float value = ToFloat();
        return value >= -2147483648.0f && value < 2147483648.0f ? static_cast<int32_t>(value) : INT32_MIN;
    }
    constexpr float ToFloat() const { return static_cast<float>(raw) * (1.0f / 4294967296.0f); }
    constexpr double ToDouble() const { return static_cast<double>(raw) * (1.0 / 4294967296.0); }

    constexpr FP operator-() const { return FromRaw(static_cast<int64_t>(0 - static_cast<uint64_t>(raw))); }
    friend constexpr FP operator+(FP a, FP b) {
        return FromRaw(static_cast<int64_t>(static_cast<uint64_t>(a.raw) + static_cast<uint64_t>(b.raw)));
    }
    friend constexpr FP operator-(FP a, FP b) {
        return FromRaw(static_cast<int64_t>(static_cast<uint64_t>(a.raw) - static_cast<uint64_t>(b.raw)));
    }
    friend constexpr FP operator*(FP a, FP b) {
        return FromRaw(static_cast<int64_t>(static_cast<__int128>(a.raw) * b.raw >> 32));
    }
    friend constexpr FP operator/(FP a, FP b) {
        if (b.raw == 0) [[unlikely]]
            return -1;
        const uint64_t quotient = detail::ShiftedQuotient(detail::Magnitude(a.raw), detail::Magnitude(b.raw));
        return FromRaw(detail::WithSign(quotient, (a.raw ^ b.raw) < 0));
    }
    friend constexpr FP operator%(FP a, FP b) {
        if (b.raw == 0) return a;
        return FromRaw(detail::WithSign(detail::Magnitude(a.raw) % detail::Magnitude(b.raw), a.raw < 0));
    }
    constexpr FP& operator+=(FP other) { return *this = *this + other; }
    constexpr FP& operator-=(FP other) { return *this = *this - other; }
    constexpr FP& operator*=(FP other) { return *this = *this * other; }
    constexpr FP& operator/=(FP other) { return *this = *this / other; }

    friend constexpr bool operator==(FP a, FP b) = default;
    friend constexpr auto operator<=>(FP a, FP b) = default;

    // Found by argument-dependent lookup only: other numbers convert to FP and would be printed as FP.
    friend std::string ToText(FP number);
    friend FormatArg DescribeArg(const FP& number);

private:
    static constexpr int64_t FromDouble(double value) {
        const double scaled = value * 4294967296.0;
        return scaled > -9223372036854775808.0 && scaled < 9223372036854775808.0 ? static_cast<int64_t>(scaled)
                                                                                 : INT64_MIN;
    }
};

inline constexpr FP FP::MaxValue = FP::FromRaw(INT64_MAX);
inline constexpr FP FP::MinValue = FP::FromRaw(INT64_MIN);
inline constexpr FP FP::NaN = FP::FromRaw(INT64_MIN + 2); // neither the smallest nor the negative of the largest
inline constexpr FP FP::Epsilon = FP::FromRaw(4294967);
inline constexpr FP FP::Pi = FP::FromRaw(13493037705);
inline constexpr FP FP::TwoPi = FP::FromRaw(26986075409);

// In JSON a number is {"_serializedValue": raw}.
template <>
struct TypeDescription<FP> {
    static TypeInfo Get();
};

} // namespace base

template <>
struct std::hash<base::FP> {
    size_t operator()(base::FP number) const { return std::hash<int64_t>()(number.raw); }
};
