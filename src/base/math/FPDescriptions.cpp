// Text, JSON and dump formats of the fixed-point types.
#include "base/Text.h"
#include "base/TypeInfo.h"
#include "base/math/FPMatrix4x4.h"

#include <cstddef>

namespace base {

std::string ToText(FP number) {
    // Tested first because the digits below would print this raw value as -2147483648.
    if (number == FP::NaN) return "NaN";
    constexpr uint64_t scale = 10'000'000;
    const uint64_t magnitude = detail::Magnitude(number.raw);
    // Rounds the magnitude, so halves go away from zero for both signs. The product stays below
    // 2^56 and can't overflow.
    const uint64_t decimals = ((magnitude & 0xFFFFFFFF) * scale + (uint64_t{1} << 31)) >> 32;
    // The decimals can round up to a whole: raw 0xFFFFFFFF gives decimals == scale, which is
    // carried here and prints "1".
    std::string text = std::to_string((magnitude >> 32) + decimals / scale);
    if (const uint64_t behindPoint = decimals % scale) {
        // Adding scale keeps leading zeros: 0.05 gives "10500000", where the index of the last
        // nonzero digit, 2, is also the length of "05" behind the leading 1.
        const std::string digits = std::to_string(scale + behindPoint);
        text += '.' + digits.substr(1, digits.find_last_not_of('0'));
    }
    // A tiny negative number such as raw -1 rounds to "0" and gets no minus sign.
    return number.raw < 0 && text != "0" ? '-' + text : text;
}

FormatArg DescribeArg(const FP& number) {
    FormatArg arg;
    arg.kind = FormatArg::Kind::Double;
    arg.number = number.ToDouble();
    // Keeps the address and not a copy, so the number must outlive the argument.
    arg.object = &number;
    arg.print = [](const void* one) { return ToText(*static_cast<const FP*>(one)); };
    return arg;
}

std::string ToText(FPVector2 vector) {
    return Format("({0}, {1})", vector.x, vector.y);
}
std::string ToText(const FPVector3& vector) {
    return Format("({0}, {1}, {2})", vector.x, vector.y, vector.z);
}
std::string ToText(const FPQuaternion& rotation) {
    return Format("({0}, {1}, {2}, {3})", rotation.x, rotation.y, rotation.z, rotation.w);
}

namespace {
template <class T>
TypeInfo Describe(std::span<const FieldInfo> (*fields)()) {
    TypeInfo info = detail::Plain<T>(Kind::Record);
    info.fields = fields;
    return info;
}
} // namespace

TypeInfo TypeDescription<FP>::Get() {
    return Describe<FP>([]() -> std::span<const FieldInfo> {
        // Static, since the returned span only points to the array.
        static const FieldInfo fields[] = {{"_serializedValue", &TypeOf<int64_t>, offsetof(FP, raw)}};
        return fields;
    });
}
TypeInfo TypeDescription<FPVector2>::Get() {
    return Describe<FPVector2>([]() -> std::span<const FieldInfo> {
        using Self = FPVector2;
        static const FieldInfo fields[] = {BASE_FIELD(x) BASE_FIELD(y)};
        return fields;
    });
}
TypeInfo TypeDescription<FPVector3>::Get() {
    return Describe<FPVector3>([]() -> std::span<const FieldInfo> {
        using Self = FPVector3;
        static const FieldInfo fields[] = {BASE_FIELD(x) BASE_FIELD(y) BASE_FIELD(z)};
        return fields;
    });
}
TypeInfo TypeDescription<FPQuaternion>::Get() {
    return Describe<FPQuaternion>([]() -> std::span<const FieldInfo> {
        using Self = FPQuaternion;
        static const FieldInfo fields[] = {BASE_FIELD(x) BASE_FIELD(y) BASE_FIELD(z) BASE_FIELD(w)};
        return fields;
    });
}

} // namespace base
