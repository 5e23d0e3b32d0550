// Fixed-point numbers: rounding rules, the precision of functions, and a checksum of all results, which must be the
// same with every compiler and optimisation level.
#include "base/math/FP.h" // included before the text format, which must not convert other numbers to FP

#include "base/Json.h"
#include "base/Text.h"
#include "base/math/FPMatrix4x4.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace base {
namespace {

// Checks the FP number type, whose value is raw / 2^32, and the functions built on it. Small
// tables pin the rounding, overflow and text rules, random inputs compare the functions with std
// in double, and further tests demand exact results at special angles and lengths. Vectors,
// quaternions and matrices are tested against each other. The last test feeds results of nearly
// all of them into one number. Raw makes values from single steps, and Numbers supplies the same
// random sequence on each run.
constexpr FP Raw(int64_t raw) {
    return FP::FromRaw(raw);
}

TEST(FP, RoundsAsEachOperationSays) {
    struct Case {
        const char* what;
        FP result;
        int64_t raw;
    };
    constexpr double infinity = std::numeric_limits<double>::infinity();
    const Case cases[] = {
        {"a product goes down", Raw(3) * 0.5, 1},
        {"also below zero", Raw(-3) * 0.5, -2},
        {"a quotient goes to the nearest", FP(1) / 2147483647, 2},
        {"2/3", FP(2) / 3, 2863311531},
        {"-2/3", FP(-2) / 3, -2863311531},
        {"its halves go away from zero", Raw(-1) / 2, -1},
        {"by zero", FP(5) / 0, FP(-1).raw},
        {"zero by zero", FP(0) / 0, FP(-1).raw},
        {"the smallest by the smallest step", FP::MinValue / Raw(-1), 0},
        {"remainder", FP(-7.5) % 2, FP(-1.5).raw},
        {"remainder by zero", FP(7) % 0, FP(7).raw},
        {"remainder of the smallest", FP::MinValue % Raw(-1), 0},
        {"from a double, toward zero", -0.1, -429496729},
        {"from a float", 0.1f, 429496736},
        {"from infinity", infinity, INT64_MIN},
        {"from what is too large", -1e30, INT64_MIN},
        {"from no number", std::nan(""), INT64_MIN},
        {"sums wrap", FP::MaxValue + Raw(1), INT64_MIN},
        {"floor", Floor(-1.5), FP(-2).raw},
        {"ceiling", Ceil(-1.5), FP(-1).raw},
        {"cut", Truncate(-1.5), FP(-1).raw},
        {"epsilon", 0.001, FP::Epsilon.raw},
        {"square root", Sqrt(2), 6074001000},
        {"of less than nothing", Sqrt(-1), 0},
    };
    for (const Case& one : cases) EXPECT_EQ(one.result.raw, one.raw) << one.what;

    // ToInt cuts toward zero and keeps only the precision of a float: 2^24 + 1 has no float value
    // and comes back as 2^24. MaxValue ends up beyond int32_t and gives INT32_MIN.
    EXPECT_EQ(FP(-2.9).ToInt(), -2);
    EXPECT_EQ(FP(16777217).ToInt(), 16777216);
    EXPECT_EQ(FP::MaxValue.ToInt(), INT32_MIN);
    EXPECT_EQ(FloorToInt(-0.5), -1);
}

TEST(FP, ShowsInTextsAndJson) {
    struct Case {
        FP number;
        const char* text;
    };
    // Texts have at most seven decimals, rounded to the nearest. Raw(215) is about 0.00000005006,
    // just over half of the last decimal, so it shows as 0.0000001. A negative number that rounds
    // to nothing loses its minus sign.
    const Case cases[] = {{12, "12"},         {-0.5, "-0.5"},          {FP(1) / 3, "0.3333333"},     {0.99999999, "1"},
                          {-0.00000001, "0"}, {Raw(215), "0.0000001"}, {FP::MinValue, "-2147483648"}};
    for (const Case& one : cases) EXPECT_EQ(Format("{0}", one.number), one.text);
    EXPECT_EQ(MakeArg(5).kind, FormatArg::Kind::Integer);
    EXPECT_EQ(Format("{0:f2} {1}", FP(1.005), Value(FPVector3(1, 2.5, 3))), "1.00 (1, 2.5, 3)");
    EXPECT_EQ(ToJson(FPVector2(1.5, Raw(INT64_MIN))),
              R"({"x":{"_serializedValue":6442450944},"y":{"_serializedValue":-9223372036854775808}})");
    // 2^53 + 1 is the first whole number that a double can't hold, so this fails if the parser
    // passes raw values through a double.
    EXPECT_EQ(FromJson<FP>(R"({"_serializedValue":9007199254740993})").raw, 9007199254740993);
}

// A deterministic random generator.
struct Numbers {
    // The state must not be zero, because shifts and XOR would then give zero forever.
    uint64_t state = 88172645463325252;
    // Keeps the top bits with their sign, so the result lies from -2^(bits - 1) to 2^(bits - 1) -
    // 1. With 33 bits, Raw gives -1 to just under 1. The argument must be from 1 to 64, as a shift
    // by 64 is undefined.
    int64_t Next(int bits) {
        state ^= state << 13;
        state ^= state >> 7;
        state ^= state << 17;
        return static_cast<int64_t>(state) >> (64 - bits);
    }
};

TEST(FPMath, ComesWithinOneUnitOfTheTrueValue) {
    constexpr double pi = 3.14159265358979323846;
    constexpr double unit = 1 / 4294967296.0;
    struct Function {
        const char* name;
        FP (*ours)(FP);
        double (*exact)(double);
        // Sets the tested range: 40 bits reach 128 on both sides of zero, 44 bits reach 2048
        // degrees, and 33 bits stay within the domain of Acos and Asin.
        int bits;
    };
    // The error of AcosDegrees is that of an angle in radians times about 57, so both sides are
    // divided by 64 to fit the common limit of one unit.
    const Function functions[] = {
        {"Sqrt", [](FP x) { return Sqrt(Abs(x)); }, [](double x) { return std::sqrt(std::fabs(x)); }, 50},
        {"Sin", Sin, std::sin, 40},
        {"Cos", Cos, std::cos, 40},
        {"SinDegrees", SinDegrees, [](double x) { return std::sin(x * pi / 180); }, 44},
        {"CosDegrees", CosDegrees, [](double x) { return std::cos(x * pi / 180); }, 44},
        {"Atan", Atan, std::atan, 38},
        {"Acos", Acos, std::acos, 33},
        {"Asin", Asin, std::asin, 33},
        {"AcosDegrees", [](FP x) { return AcosDegrees(x) / 64; }, [](double x) { return std::acos(x) * 180 / pi / 64; },
         33},
    };
    for (const Function& one : functions) {
        // A new generator for each function keeps its inputs independent of the other rows.
        Numbers numbers;
        double worst = 0;
        FP where;
        for (int i = 0; i < 20000; i++) {
            const FP x = Raw(numbers.Next(one.bits));
            const double error = std::fabs(one.ours(x).ToDouble() - one.exact(x.ToDouble())) / unit;
            if (error > worst) worst = error, where = x;
        }
        EXPECT_LT(worst, 1) << one.name << " of " << ToText(where);
    }
    // Pow gets absolute limits of its own, wider for the large result of about 31622.8. A negative
    // base is tested with a whole exponent.
    EXPECT_NEAR(Pow(1000, 1.5).ToDouble(), std::pow(1000, 1.5), 1e-5);
    EXPECT_NEAR(Pow(1.5, -2.25).ToDouble(), std::pow(1.5, -2.25), 1e-9);
    EXPECT_EQ(Pow(-3, 3), -27);
    EXPECT_EQ(Pow(4, 0.5), 2);
}

// Whole turns from -720 to 720 degrees are added to each angle, so reducing the angle must not
// lose a single step. TanDegrees(90) gives MaxValue in place of infinity, and Acos(-2) is treated
// like Acos(-1).
TEST(FPMath, IsExactWhereTheTrueValueIs) {
    for (int turn = -2; turn <= 2; turn++) {
        const FP start = turn * 360;
        const FP sines[] = {0, 0.5, 1, 0.5, 0, -0.5, -1, -0.5};
        const FP angles[] = {0, 30, 90, 150, 180, 210, 270, 330};
        for (int i = 0; i < 8; i++) EXPECT_EQ(SinDegrees(start + angles[i]), sines[i]) << ToText(angles[i]);
        EXPECT_EQ(CosDegrees(start + 90), 0);
        EXPECT_EQ(CosDegrees(start + 60), 0.5);
    }
    EXPECT_EQ(Sin(FP::Pi), 0);
    EXPECT_EQ(Cos(FP::Pi), -1);
    EXPECT_EQ(Sin(FP::Pi / 2), 1);
    EXPECT_EQ(TanDegrees(45), 1);
    EXPECT_EQ(TanDegrees(90), FP::MaxValue);
    EXPECT_EQ(AcosDegrees(0.5), 60);
    EXPECT_EQ(Acos(-2), FP::Pi);
    EXPECT_EQ(Atan2Degrees(1, -1), 135);
    EXPECT_EQ(Atan2Degrees(-1, 0), -90);
    EXPECT_EQ(Atan2(0, 0), 0);
    EXPECT_EQ(FPVector2(3, 4).Length(), 5);
    // The squares add up to 2.5e13, far above the FP limit of about 2.1e9, so Length can't simply
    // sum FP products.
    EXPECT_EQ(FPVector2(-3e6, 4e6).Length(), 5e6);
    // The square of three steps rounds to zero as an FP, yet the direction must survive. Only a
    // true zero vector stays zero.
    EXPECT_EQ(FPVector2(Raw(-3), 0).Normalized(), FPVector2(-1, 0));
    EXPECT_EQ(FPVector2().Normalized(), FPVector2());
    EXPECT_EQ(Angle(FPVector2(0, 1), FPVector2(0.001, 0)), 90);
}

TEST(FPQuaternion, TurnsAsTheWorldDoes) {
    const FPQuaternion quarter = FPQuaternion::Euler(0, 90, 0);
    EXPECT_EQ(quarter * FPVector3::Forward, FPVector3::Right);
    EXPECT_EQ(FPQuaternion::LookRotation(FPVector3(5, 0, 0)), quarter);
    EXPECT_EQ(SignedAngle(FPVector3::Forward, FPVector3::Right, FPVector3::Up), 90);
    EXPECT_EQ(FPQuaternion::LookRotation(FPVector3::Zero), FPQuaternion::Identity);

    const auto isNear = [](const FPVector3& a, const FPVector3& b) { return Distance(a, b) < 1e-7; };
    EXPECT_PRED2(isNear, FPQuaternion::LookRotation(FPVector3::Up) * FPVector3::Forward, FPVector3::Up);
    const FPVector3 angles[] = {{10, 200, 30}, {330, 170, 0}, {0, 359, 0}, {90, 40, 0}, {45, 0, 270}, {0, 180, 0}};
    for (const FPVector3& one : angles) {
        const FPQuaternion turn = FPQuaternion::Euler(one);
        // Compares the turns and not the angles, because different Euler angles can describe the
        // same turn, as happens when x is 90.
        EXPECT_LT(Angle(FPQuaternion::Euler(turn.EulerAngles()), turn), 1e-6) << ToText(one);
        const FPVector3 point(3, -4, 5);
        const FPMatrix4x4 matrix = FPMatrix4x4::TRS(FPVector3(7, 8, 9), turn, FPVector3(2, 2, 2));
        const auto apply = [](const FPMatrix4x4& m, const FPVector3& p) {
            return FPVector3(m.M11 * p.x + m.M12 * p.y + m.M13 * p.z + m.M14,
                             m.M21 * p.x + m.M22 * p.y + m.M23 * p.z + m.M24,
                             m.M31 * p.x + m.M32 * p.y + m.M33 * p.z + m.M34);
        };
        // TRS scales first, then turns, then moves.
        EXPECT_PRED2(isNear, apply(matrix, point), turn * point * 2 + FPVector3(7, 8, 9));
        EXPECT_PRED2(isNear, apply(matrix.Inverse(), apply(matrix, point)), point);
        EXPECT_LT(Angle(FPQuaternion::LookRotation(turn * FPVector3::Forward, turn * FPVector3::Up), turn), 1e-6);
    }

    const FPQuaternion from = FPQuaternion::Euler(0, 350, 0);
    const FPQuaternion to = FPQuaternion::Euler(0, 30, 0);
    // The way from 350 to 30 degrees is 40 degrees across zero, so 15 degrees lead to 5, and a
    // limit of 41 must stop exactly at the target.
    EXPECT_PRED2(isNear, FPQuaternion::RotateTowards(from, to, 15).EulerAngles(), FPVector3(0, 5, 0));
    EXPECT_EQ(FPQuaternion::RotateTowards(from, to, 41), to);
    // The two turns are 180 degrees apart, where the shortest way is not unique. The result must
    // still keep up pointing up.
    EXPECT_PRED2(isNear, FPQuaternion::RotateTowards(from, FPQuaternion::Euler(0, 170, 0), 90) * FPVector3::Up,
                 FPVector3::Up);
}

TEST(FPMath, GivesTheSameBitsEverywhere) {
    Numbers numbers;
    uint64_t sum = 0;
    // Multiplying before each addition makes the sum depend on the order of the results, so the
    // arguments can't be rearranged without a new expected number.
    const auto add = [&](auto... results) { ((sum = sum * 1099511628211 + static_cast<uint64_t>(results.raw)), ...); };
    for (int i = 0; i < 20000; i++) {
        // The widths run from 24 to 63 bits for a and to 60 for b. As 40 and 37 share no factor,
        // tiny and huge values meet in all combinations.
        const FP a = Raw(numbers.Next(24 + i % 40));
        const FP b = Raw(numbers.Next(24 + i % 37));
        add(a * b, a / b, a % b, Sqrt(Abs(a)), Sin(a), Cos(b), Tan(a), SinDegrees(b), TanDegrees(a), Atan2(a, b),
            Acos(a), Asin(b));
        // The remainder keeps the exponent between -3 and 3.
        add(FP(a.ToFloat()), FP(a.ToDouble()), FP(a.ToInt()), Pow(Abs(a), b % 3));
        const FPVector3 vector(a, b, a - b);
        const FPVector3 unit = vector.Normalized();
        const FPQuaternion turn = FPQuaternion::LookRotation(vector, FPVector3(b, 1, a));
        const FPVector3 angles = turn.EulerAngles();
        add(vector.Length(), unit.x, unit.y, unit.z, turn.x, turn.y, turn.z, turn.w, angles.x, angles.y, angles.z);
        add(Angle(vector, FPVector3(b, a, 1)), FPMatrix4x4::TRS(unit, turn, angles).Inverse().M34);
    }
    EXPECT_EQ(sum, 11863134564214159805u);
}

} // namespace
} // namespace base
