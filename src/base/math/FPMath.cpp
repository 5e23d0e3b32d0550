/*
 * Computes trigonometry and powers on raw integers. An angle first becomes a 64-bit fraction of a
 * turn; SinesOf reduces it to the nearest quarter turn, evaluates two series, and the result is
 * rounded back to 32 fraction bits. The inverse functions go the other way: TurnOf picks a
 * polynomial for the ratio of two sides, and TurnToRadians or TurnToDegrees converts its answer.
 * Angles are converted as magnitudes, and odd functions put the sign back afterwards. Pow
 * multiplies for whole exponents and otherwise chains Log2 and Exp2.
 */
#include "base/math/FPMath.h"

#include <array>

namespace base {

namespace {

using Wide = __int128;
using UnsignedWide = unsigned __int128;

// Angles are stored as fractions of a turn in 64 bits: whole turns overflow away, and multiples of a quarter turn are
// exact. Other quantities are scaled by 2^62.
constexpr int64_t One = int64_t{1} << 62;
constexpr uint64_t QuarterTurn = uint64_t{1} << 62;
constexpr uint64_t TurnsPerRadian = 2935890503282001226;   // 2^64 / 2π
constexpr uint64_t TurnsPerDegree = 51240955760304310;     // 2^64 / 360
constexpr uint64_t RadiansPerTurn = 14488038916154245685u; // 2π * 2^61

constexpr uint64_t RadiansToTurn(uint64_t raw) {
    return static_cast<uint64_t>(static_cast<UnsignedWide>(raw) * TurnsPerRadian >> 32);
}
constexpr uint64_t DegreesToTurn(uint64_t raw) {
    // The remainder comes first because TurnsPerDegree is rounded down: 360 times it is 16 short
    // of 2^64, an error that would grow with each further turn.
    return static_cast<uint64_t>(static_cast<UnsignedWide>(raw % (uint64_t{360} << 32)) * TurnsPerDegree >> 32);
}
// For angles of at most half a turn in either direction.
FP TurnToRadians(int64_t turn) {
    // The product is scaled by 2^125, so a shift by 93 leaves 32 fraction bits; adding 2^92 rounds
    // to nearest.
    const UnsignedWide radians = static_cast<UnsignedWide>(detail::Magnitude(turn)) * RadiansPerTurn;
    return FP::FromRaw(detail::WithSign(static_cast<uint64_t>((radians + (UnsignedWide{1} << 92)) >> 93), turn < 0));
}
FP TurnToDegrees(int64_t turn) {
    const UnsignedWide degrees = static_cast<UnsignedWide>(detail::Magnitude(turn)) * 360;
    return FP::FromRaw(detail::WithSign(static_cast<uint64_t>((degrees + (uint64_t{1} << 31)) >> 32), turn < 0));
}

constexpr int64_t Product(int64_t a, int64_t b) {
    return static_cast<int64_t>(static_cast<Wide>(a) * b >> 62);
}

// The series of sine (first = 1) and cosine (first = 0) for an angle of u * π/4. Term k belongs to u^2k and is
// multiplied by 4^k, which cancels out when the upper half of each product is taken.
template <size_t Terms>
constexpr std::array<int64_t, Terms> SineSeries(int first) {
    constexpr double eighth = 3.14159265358979323846 / 4;
    std::array<int64_t, Terms> series{};
    double term = first == 1 ? eighth : 1;
    for (size_t k = 0; k < Terms; k++) {
        // Terms are stored without their alternating signs, which Sum supplies by subtracting.
        series[k] = static_cast<int64_t>(term * static_cast<double>(One));
        const double n = static_cast<double>(2 * k) + first;
        // Steps from the term of u^n to that of u^(n+2). The largest cosine term is the second,
        // about 1.23, still below the 2 where this scale overflows.
        term *= eighth * eighth * 4 / ((n + 1) * (n + 2));
    }
    return series;
}

template <size_t Terms>
int64_t Sum(const std::array<int64_t, Terms>& series, int64_t square) {
    int64_t sum = series[Terms - 1];
    // Horner's scheme from the last term down. Shifting by 64 instead of 62 divides by 4 at each
    // step, which the factor 4^k makes up for.
    for (size_t k = Terms - 1; k-- > 0;) sum = series[k] - static_cast<int64_t>(static_cast<Wide>(square) * sum >> 64);
    return sum;
}

struct Sines {
    int64_t sin;
    int64_t cos;
};

Sines SinesOf(uint64_t turn) {
    static constexpr auto sines = SineSeries<6>(1);
    static constexpr auto cosines = SineSeries<7>(0);
    // The nearest quarter, not the one below, keeps the rest within an eighth of a turn. Just
    // under a full turn the sum wraps, giving quarter 0 and a small negative rest.
    const uint64_t quarter = (turn + QuarterTurn / 2) >> 62;
    const int64_t u = static_cast<int64_t>(turn - (quarter << 62)) * 2;
    const int64_t square = Product(u, u);
    const int64_t sin = Product(u, Sum(sines, square));
    const int64_t cos = Sum(cosines, square);
    // Turns the result back by whole quarters: 100 degrees is quarter 1 with a rest of 10, so its
    // sine is cos 10 and its cosine is -sin 10.
    switch (quarter & 3) {
    case 0: return {sin, cos};
    case 1: return {cos, -sin};
    case 2: return {-sin, -cos};
    default: return {-cos, sin};
    }
}

// Rounds to the nearest, halves away from zero.
FP Rounded(int64_t value) {
    return FP::FromRaw(detail::WithSign((detail::Magnitude(value) + (1 << 29)) >> 30, value < 0));
}
FP SinOfTurn(uint64_t turn, bool isNegative) {
    const FP sin = Rounded(SinesOf(turn).sin);
    return isNegative ? -sin : sin;
}
FP TanOfTurn(uint64_t turn, bool isNegative) {
    const Sines sines = SinesOf(turn);
    const uint64_t sin = detail::Magnitude(sines.sin);
    const uint64_t cos = detail::Magnitude(sines.cos);
    // The test holds exactly when sin / cos is below 2^31, the limit of FP. It also fails for cos
    // == 0, so there is no division by zero.
    const uint64_t tan = sin >> 31 < cos ? detail::ShiftedQuotient(sin, cos) : static_cast<uint64_t>(INT64_MAX);
    return FP::FromRaw(detail::WithSign(tan, ((sines.sin ^ sines.cos) < 0) != isNegative));
}

// The arc tangent from 0 to 1 as a fraction of a turn: a polynomial for each of 32 intervals, around its middle.
struct ArcPiece {
    static constexpr size_t Terms = 6;
    std::array<int64_t, Terms> terms; // for the maximum offset of 1/64
};

constexpr std::array<ArcPiece, 32> ArcPieces() {
    constexpr double turn = 18446744073709551616.0;
    constexpr double radiansPerTurn = 2 * 3.14159265358979323846;
    constexpr double offset = 1.0 / 64;
    constexpr size_t Enough = 12;
    std::array<ArcPiece, 32> pieces{};
    double start = 0; // arc tangent at the start of the interval
    for (size_t i = 0; i < pieces.size(); i++) {
        const double middle = (2 * static_cast<double>(i) + 1) * offset;
        // The series of 1 / (1 + (middle + d)^2) in d; its integral is the arc tangent.
        double slope[Enough] = {1 / (1 + middle * middle)};
        // Follows from multiplying the series by 1 + (middle + d)^2: each coefficient of d^n must
        // cancel for n > 0.
        for (size_t n = 1; n < Enough; n++)
            slope[n] = -(2 * middle * slope[n - 1] + (n > 1 ? slope[n - 2] : 0)) / (1 + middle * middle);
        double below = 0;
        double above = 0;
        double power = offset;
        for (size_t n = 1; n <= Enough; n++) {
            const double term = slope[n - 1] / static_cast<double>(n) * power;
            // The integral from the middle down to the start of the interval, where d is negative
            // and odd powers change sign.
            below += n % 2 ? -term : term;
            above += term;
            power *= offset;
            if (n < ArcPiece::Terms) pieces[i].terms[n] = static_cast<int64_t>(term / radiansPerTurn * turn);
        }
        // The arc tangent of the middle: for the first interval start is 0, and this is the arc
        // tangent of 1/64.
        pieces[i].terms[0] = static_cast<int64_t>((start - below) / radiansPerTurn * turn);
        start += above - below;
    }
    return pieces;
}

// Returns the direction of (x, y) as a fraction of a turn from -1/2 to 1/2.
int64_t TurnOf(int64_t y, int64_t x) {
    static constexpr auto pieces = ArcPieces();
    const uint64_t height = detail::Magnitude(y);
    const uint64_t width = detail::Magnitude(x);
    const uint64_t longer = height > width ? height : width;
    const uint64_t shorter = height > width ? width : height;
    if (longer == 0) return 0;

    // Dividing by the longer side keeps the ratio within 0 to 1, and the upper half below the
    // divisor as Divide requires.
    const uint64_t ratio = detail::Divide(shorter >> 2, shorter << 62, longer).quotient;
    // Equal sides give a ratio of exactly 1, whose index would be 32, one past the table.
    const uint64_t index = ratio == QuarterTurn ? 31 : ratio >> 57;
    // The distance from the middle, stretched so that the interval's ends are -1 and 1, as the
    // stored terms expect.
    const int64_t offset = static_cast<int64_t>(ratio - (2 * index + 1) * (QuarterTurn / 64)) * 64;
    const auto& terms = pieces[index].terms;
    int64_t turn = terms[ArcPiece::Terms - 1];
    for (size_t k = ArcPiece::Terms - 1; k-- > 0;) turn = terms[k] + Product(offset, turn);

    if (height > width) turn = static_cast<int64_t>(QuarterTurn) - turn;
    // Half a turn, 2^63, doesn't fit in int64_t, so one unit less is used; rounding to FP absorbs
    // it.
    if (x < 0) turn = static_cast<int64_t>(2 * QuarterTurn - 1) - turn;
    return y < 0 ? -turn : turn;
}

int64_t TurnOfCosine(FP x) {
    // The squared sine would be 2^64 here and wrap to 0, the same as for a cosine of 1 or -1.
    if (x == 0) return QuarterTurn;
    const int64_t cos = Clamp(x, -1, 1).raw;
    const uint64_t square = 0 - static_cast<uint64_t>(cos) * static_cast<uint64_t>(cos); // of the sine, times 2^64
    // Scaled up, because small sines need more precision.
    constexpr int64_t scale = 1 << 19;
    const double guess = std::sqrt(static_cast<double>(square)) * static_cast<double>(scale);
    // TurnOf needs only the ratio, so sine and cosine share the scale 2^51. The sine isn't
    // negative, which keeps the angle between 0 and half a turn.
    return TurnOf(static_cast<int64_t>(detail::MendSqrt(guess, square << 38)), cos * scale);
}

// Scaled by 2^57, so that the logarithm of every number fits.
int64_t Log2(FP x) {
    // Requires x > 0: for 0 the shift below would be by 64 bits. Pow returns before that.
    const int top = 63 - std::countl_zero(static_cast<uint64_t>(x.raw));
    uint64_t mantissa = static_cast<uint64_t>(x.raw) << (63 - top); // 1 to 2, times 2^63
    int64_t log = top - 32;
    for (int bit = 0; bit < 57; bit++) {
        // Squaring doubles the logarithm, so its next binary digit is 1 if the square reaches 2;
        // the mantissa is then halved.
        const UnsignedWide square = static_cast<UnsignedWide>(mantissa) * mantissa;
        const bool isTwoOrMore = square >> 127;
        mantissa = static_cast<uint64_t>(square >> (isTwoOrMore ? 64 : 63));
        log = log * 2 + isTwoOrMore;
    }
    return log;
}

FP Exp2(Wide log) {
    const Wide whole = log >> 57;
    if (whole >= 31) return FP::MaxValue;
    // Anything below 2^-33 is less than half a unit and rounds to 0.
    if (whole < -33) return 0;
    constexpr int64_t ln2 = 3196577161300663915;
    const int64_t x = Product(static_cast<int64_t>(log - (whole << 57)) * 32, ln2);
    int64_t term = One / 2;
    int64_t sum = term;
    for (int64_t n = 1; n < 18; n++) sum += term = Product(term, x) / n;
    // The sum is scaled by 2^61, since the series starts at One / 2, and FP by 2^32: 29 bits less,
    // minus the whole exponent.
    const int shift = 29 - static_cast<int>(whole);
    return FP::FromRaw(shift <= 0 ? sum << -shift : (sum + (int64_t{1} << (shift - 1))) >> shift);
}

} // namespace

FP Sin(FP radians) {
    return SinOfTurn(RadiansToTurn(detail::Magnitude(radians.raw)), radians.raw < 0);
}
FP Cos(FP radians) {
    return Rounded(SinesOf(RadiansToTurn(detail::Magnitude(radians.raw))).cos);
}
FP Tan(FP radians) {
    return TanOfTurn(RadiansToTurn(detail::Magnitude(radians.raw)), radians.raw < 0);
}
FP Asin(FP x) {
    return TurnToRadians(static_cast<int64_t>(QuarterTurn) - TurnOfCosine(x));
}
FP Acos(FP x) {
    return TurnToRadians(TurnOfCosine(x));
}
FP Atan(FP x) {
    return TurnToRadians(TurnOf(x.raw, FP(1).raw));
}
FP Atan2(FP y, FP x) {
    return TurnToRadians(TurnOf(y.raw, x.raw));
}

FP SinDegrees(FP degrees) {
    return SinOfTurn(DegreesToTurn(detail::Magnitude(degrees.raw)), degrees.raw < 0);
}
FP CosDegrees(FP degrees) {
    return Rounded(SinesOf(DegreesToTurn(detail::Magnitude(degrees.raw))).cos);
}
SinCos SinCosDegrees(FP degrees) {
    const Sines sines = SinesOf(DegreesToTurn(detail::Magnitude(degrees.raw)));
    const FP sin = Rounded(sines.sin);
    return {degrees.raw < 0 ? -sin : sin, Rounded(sines.cos)};
}
FP TanDegrees(FP degrees) {
    return TanOfTurn(DegreesToTurn(detail::Magnitude(degrees.raw)), degrees.raw < 0);
}
FP AcosDegrees(FP x) {
    return TurnToDegrees(TurnOfCosine(x));
}
FP Atan2Degrees(FP y, FP x) {
    return TurnToDegrees(TurnOf(y.raw, x.raw));
}

FP Pow(FP base, FP exponent) {
    if (exponent == Floor(exponent)) {
        FP result = 1;
        // Squares the base once per exponent bit: for 3^5, bits 101, the result becomes 3, then 3
        // * 81 = 243. An exponent of 0 gives 1 for every base.
        for (uint64_t left = detail::Magnitude(exponent.raw) >> 32; left; left >>= 1) {
            if (left & 1) result *= base;
            base *= base;
        }
        return exponent < 0 ? 1 / result : result;
    }
    if (base <= 0) return 0;
    // For 4^0.5 the logarithm 2 becomes 1, and Exp2 gives 2. The product needs 128 bits before the
    // shift.
    return Exp2(static_cast<Wide>(Log2(base)) * exponent.raw >> 32);
}

} // namespace base
